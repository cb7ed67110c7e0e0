import { DestroyRef, ElementRef, inject } from '@angular/core';

/** Calls back each time the page around this component comes to the top, also when a page above it closes. */
export function onPageEntered(callback: () => void): void {
  const element = inject<ElementRef<Element>>(ElementRef).nativeElement;
  const entered = ({ target }: Event) => {
    if (target instanceof Element && target.contains(element)) callback();
  };
  // The framework's event doesn't bubble, but it can be captured.
  document.addEventListener('ionViewDidEnter', entered, true);
  inject(DestroyRef).onDestroy(() => document.removeEventListener('ionViewDidEnter', entered, true));
}
