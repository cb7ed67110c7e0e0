import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';

import { PickerPageComponent } from '@/components/picker-page/picker-page.component';
import { SearchBoxComponent } from '@/components/search-box/search-box.component';
import { type Product } from '@/records/products';
import { FarmService } from '@/server/farm-data/farm.service';
import { loaderOf } from '@/server/farm-data/record-lists';

import { type ProductFamily } from './product-family';
import { type ProductLists, productSearch } from './product-picker';

/** The farm's own products and those of the co-operative, of which one is picked. */
@Component({
  selector: 'app-product-picker',
  imports: [PickerPageComponent, SearchBoxComponent],
  template: `
    <app-picker-page
      [title]="of().picker.title"
      [groups]="groups()"
      [searched]="searched()"
      [notFound]="notFound()"
      (picked)="picked.emit($event)"
    >
      <app-search-box [(text)]="searched" />
    </app-picker-page>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class ProductPickerComponent<P extends Product> implements OnInit {
  readonly of = input.required<ProductFamily<P>>();
  /** The identity of the product that the form has by now. */
  readonly chosen = input<string | null>();
  /** Several where they share an entry. */
  readonly picked = output<readonly P[]>();

  private readonly farmService = inject(FarmService);
  protected readonly searched = signal('');
  private readonly lists = signal<ProductLists<P> | undefined>(undefined);
  private readonly search = computed(() => {
    const lists = this.lists();
    return lists && productSearch(this.of().picker, lists, this.chosen());
  });
  protected readonly groups = computed(() => this.search()?.(this.searched()) ?? []);
  protected readonly notFound = computed(() =>
    this.search() && this.searched() && !this.groups().length ? this.of().picker.notFound : undefined,
  );

  /** Loaded once: a list that moved under the finger would give the wrong product. */
  async ngOnInit() {
    const { products, cabinet } = this.of();
    const [all, entries] = await Promise.all([
      this.farmService[loaderOf(products)](),
      this.farmService[loaderOf(cabinet)](),
    ]);
    this.lists.set({ products: all, cabinet: entries } as unknown as ProductLists<P>);
  }
}
