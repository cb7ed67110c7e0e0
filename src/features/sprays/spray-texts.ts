import { chosenText } from '@/core/texts/chosen';
import {
  type AgrichemicalApplication,
  type AgrichemicalApplicationV2,
} from '@/records/agrichemical-application';

/** Recorded with the current version of the app, or with an earlier one. */
export type Spray = AgrichemicalApplicationV2 | AgrichemicalApplication;

export const removalQuestion = () => ({
  modalMessage: 'This will remove this Agrichemical spray record. Do you wish to remove it?',
  cancelText: 'No I want the record to remain',
});

/** The weed, or another reason for spraying. */
export function getPlant({ plant, otherPlantDetail }: Spray): string {
  return chosenText(plant, otherPlantDetail);
}
