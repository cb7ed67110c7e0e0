import { Component } from '@angular/core';

import { agrichemicalProducts } from '@/features/products/agrichemical-products';
import { ProductPickerComponent } from '@/features/products/product-picker.component';
import { ProductPickerPage } from '@/features/products/product-picker.page';
import { type AgrichemicalProduct } from '@/records/products';

@Component({
  selector: 'page-agrichemical-select-product',
  imports: [ProductPickerComponent],
  template: `<app-product-picker
    [of]="of"
    [chosen]="storedProductExternalGUID()"
    (picked)="answer($event)"
  />`,
})
export class AgrichemicalSelectProductPage extends ProductPickerPage<AgrichemicalProduct> {
  protected readonly of = agrichemicalProducts;
}
