/*
 * Cuts a label to 15 characters by default and adds two dots if anything was cut.
 */
import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class ChartUtilsService {
  getFormattedLabel(label: string, maxLength = 15): string {
    return label.length > maxLength ? `${label.slice(0, maxLength)}..` : label;
  }
}
