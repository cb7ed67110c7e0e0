/** The path of an icon on a field of 24 by 24, drawn with a round pen of 2. */
export type Drawing = string;

/**
 * The icons that the first screens need. A page that needs another keeps its drawing in its own folder and
 * hands it to the icon's `drawing`, so that it loads with that page.
 */
export const drawings = {
  back: 'M20 12H5m6-7-7 7 7 7',
  calendar: 'M4 6h16v14H4zM4 10h16M8 3v4m8-4v4',
  check: 'm5 12 5 5 9-10',
  close: 'M6 6l12 12M18 6 6 18',
  diary: 'M6 3h12v18H6zM9 8h6M9 12h6M9 16h3',
  down: 'm5 9 7 7 7-7',
  farm: 'M3 11 12 4l9 7v9h-6v-6H9v6H3z',
  go: 'm9 5 7 7-7 7',
  left: 'm15 5-7 7 7 7',
  menu: 'M4 7h16M4 12h16M4 17h16',
  offline: 'M4 4l16 16M8 8a6 6 0 0 0-2 11h11M11 6a6 6 0 0 1 7 6 4 4 0 0 1 3 5',
  out: 'M10 5H5v14h14v-5M14 4h6v6M20 4l-9 9',
  phone: 'M5 4h4l2 5-3 2a12 12 0 0 0 5 5l2-3 5 2v4a1 1 0 0 1-1 1A16 16 0 0 1 4 5a1 1 0 0 1 1-1z',
  plus: 'M12 5v14M5 12h14',
  reports: 'M5 20V11M12 20V4M19 20v-6',
  search: 'M11 18a7 7 0 1 0 0-14 7 7 0 0 0 0 14zm9 2-4-4',
  support: 'M4 13v-1a8 8 0 0 1 16 0v1M4 13h3v6H5a1 1 0 0 1-1-1zm16 0h-3v6h2a1 1 0 0 0 1-1z',
  sync: 'M20 11a8 8 0 0 0-14-4L4 9M4 4v5h5M4 13a8 8 0 0 0 14 4l2-2m0 5v-5h-5',
  tanker: 'M3 7h11v9H3zM14 10h4l3 3v3h-7M7 19a2 2 0 1 0 0-4 2 2 0 0 0 0 4zm10 0a2 2 0 1 0 0-4 2 2 0 0 0 0 4z',
  up: 'm5 15 7-7 7 7',
  warning: 'M12 4 2.5 20h19zM12 10v4m0 3v.01',
} satisfies Record<string, Drawing>;

export type IconName = keyof typeof drawings;
