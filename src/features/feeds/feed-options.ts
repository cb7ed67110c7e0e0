/*
 * Choices for where and when a mob was fed; "Paddock", "AM" and "PM" are compared literally
 * elsewhere.
 */
import { type OptionList } from '@/components/option-list/option-list';

export const feedLocations: OptionList = {
  label: 'Feed/Grazing Location',
  rows: [
    ['Paddock', 'Milking Shed'],
    ['Feed Pad', 'Animal Housing'],
  ],
  required: true,
};

export const feedDurations: OptionList = {
  label: 'When',
  rows: [['AM', 'PM'], ['All Day']],
  required: true,
};
