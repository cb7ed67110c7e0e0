import { Component } from '@angular/core';

import { fertiliserProducts } from '@/features/products/fertiliser-products';
import { ProductPickerComponent } from '@/features/products/product-picker.component';
import { ProductPickerPage } from '@/features/products/product-picker.page';
import { type FertiliserProduct } from '@/records/products';

@Component({
  selector: 'page-fertiliser-select-product',
  imports: [ProductPickerComponent],
  template: `<app-product-picker
    [of]="of"
    [chosen]="storedProductExternalGUID()"
    (picked)="answer($event)"
  />`,
})
export class FertiliserSelectProductPage extends ProductPickerPage<FertiliserProduct> {
  protected readonly of = fertiliserProducts;
}
