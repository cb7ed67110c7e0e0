/** The address that other apps open this one by begins with this. */
export const launchScheme = 'corvanevantelle';

/** How a phone knows the co-operative's other apps. */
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
