/*
 * Maps the two status flags of a farm's document to one of three fixed sets of texts, each with
 * its tracking name and button action.
 */
import { type RedPagesPdfStatus } from '@/features/support/red-pages.service';

/** The text and the button for a farm's document. */
export function documentState({ isPdfSubmitted, isPdfDownloaded }: RedPagesPdfStatus) {
  // Tested first, so it outweighs a downloaded copy: not submitted but downloaded still gives
  // `missing`. Submitted gives `onDevice` with a copy and `submitted` without one.
  if (!isPdfSubmitted) return states.missing;
  return isPdfDownloaded ? states.onDevice : states.submitted;
}

/**
 * Stands below the function that uses it, which works as long as documentState isn't called while
 * this module is still loading. `as const` keeps the literal types, so callers can tell the states
 * apart by `action` or `view`.
 */
const states = {
  missing: {
    view: 'FarmPracticesScreen_NotSubmitted',
    isSubmitted: false,
    description: 'Food Safety Practices and Procedures for this farm have not been submitted.',
    subtext:
      "Completing digitally means each year you'll only need to review and confirm, rather than write them out again.",
    action: 'complete',
    buttonLabel: 'Complete Online',
    linkLabel: 'Once submitted, a copy will be available here.',
  },
  submitted: {
    view: 'FarmPracticesScreen_ManualDownload',
    isSubmitted: true,
    description: 'Food Safety Practices and Procedures for your farm have been submitted.',
    subtext: 'When the app next syncs on wifi a copy will be available here.',
    action: 'download',
    buttonLabel: 'Download',
    linkLabel: 'You can still edit them here:',
  },
  onDevice: {
    view: 'FarmPracticesScreen_ViewDocument',
    isSubmitted: true,
    description: 'Food Safety Practices and Procedures for your farm are available below.',
    subtext: 'These help meet your kestrow compliance obligations and ensure food safety.',
    action: 'view',
    buttonLabel: 'View Document',
    linkLabel: 'You can still edit them here:',
  },
} as const;
