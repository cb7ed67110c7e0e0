/**
 * Sample settings for the app, held in one object with a single key. The identifier is exported
 * and used as that key, so the two can't drift apart when it changes.
 */
export const packageIdentifier = 'nz.co.quenlow.vantelle';

/** What the co-operative has set for the app, by its package identifier. */
export const clientSettings = {
  [packageIdentifier]: {
    minimumSupportedVersion: '1.40.0',
    currentSupportedVersion: '1.52.0',
    nextReminderInDays: 3,
    feiConfig: {
      showDisclaimer: true,
      ranges: [
        { grade: 'A', colour: '#9acd32', boundary: 0 },
        { grade: 'B', colour: '#ffa500', boundary: 7.5 },
        { grade: 'C', colour: '#d61100', boundary: 9.01 },
        { grade: 'D', colour: '#d61100', boundary: 11.01, maxBoundary: 12.5 },
      ],
    },
    mindaConfig: { mindaIntegrationFullyLive: true },
  },
};
