/** The URL scheme with which other apps open this one. */
export const launchScheme = 'corvanevantelle';

/** How a phone identifies the co-operative's other apps. */
export const siblingApps = {
  kestrow: {
    displayName: 'Kestrow',
    iosScheme: 'corvaneWexmoorApp',
    launchScheme: 'corvanewexmoorapp',
    androidPackage: 'nz.co.wexmoor.kestrow',
  },
  ostrel: {
    displayName: 'Ostrel',
    iosScheme: 'corvaneQuenlow',
    launchScheme: 'corvanequenlow',
    androidPackage: 'nz.co.quenlow.ostrel',
  },
} as const;
