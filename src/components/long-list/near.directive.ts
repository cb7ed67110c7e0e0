import {
  booleanAttribute,
  computed,
  Directive,
  ElementRef,
  inject,
  input,
  type OnDestroy,
  type OnInit,
  signal,
} from '@angular/core';

/** How many rows are drawn or left out together. */
const rowsInBlock = 20;

export function blocksOf<T>(rows: readonly T[]): (readonly T[])[] {
  return Array.from({ length: Math.ceil(rows.length / rowsInBlock) }, (_, block) =>
    rows.slice(block * rowsInBlock, (block + 1) * rowsInBlock),
  );
}

/** Shared by all blocks: thousands of rows, drawn anew with each letter of a search, have hundreds of them. */
let observer: IntersectionObserver | undefined;
const watched = new WeakMap<Element, (entry: IntersectionObserverEntry) => void>();

function watch(element: Element, moved: (entry: IntersectionObserverEntry) => void) {
  observer ??= new IntersectionObserver(
    (entries) => entries.forEach((entry) => watched.get(entry.target)?.(entry)),
    { scrollMargin: '100%' },
  );
  watched.set(element, moved);
  observer.observe(element);
}

/**
 * `isNear` is true while a block of a long list is on the screen or close to it. Else the block only keeps its height:
 *
 *     <div #block="near" [appNear]="rows.length" [atOnce]="$first">@if (block.isNear()) { … }</div>
 */
@Directive({ selector: '[appNear]', exportAs: 'near', host: { '[style.height]': 'room()' } })
export class NearDirective implements OnInit, OnDestroy {
  readonly appNear = input.required<number>();
  readonly atOnce = input(false, { transform: booleanAttribute });
  readonly isNear = signal(false);
  protected readonly room = computed(() =>
    this.isNear() ? null : (this.measured() ?? `calc(${this.appNear()} * var(--row))`),
  );

  private readonly measured = signal<string | undefined>(undefined);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngOnInit() {
    const canObserve = 'IntersectionObserver' in window;
    this.isNear.set(this.atOnce() || !canObserve);
    if (canObserve) watch(this.element, (entry) => this.moved(entry));
  }

  ngOnDestroy() {
    observer?.unobserve(this.element);
  }

  private moved({ isIntersecting, boundingClientRect }: IntersectionObserverEntry) {
    // A page below another one has no size. Its rows stay drawn.
    if (isIntersecting === this.isNear() || !boundingClientRect.height) return;
    if (!isIntersecting) this.measured.set(`${boundingClientRect.height}px`);
    this.isNear.set(isIntersecting);
  }
}
