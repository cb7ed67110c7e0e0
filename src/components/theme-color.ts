/** The colours that a component can be asked for by name; `src/theme` says which shade each use gets. */
export type ThemeColor = 'primary' | 'secondary' | 'danger' | 'light' | 'dark' | 'disabled';

/** `--secondary-deep`, for the one place that style sheets don't reach: the phone's status bar. */
export const readingGreen = '#3a7d16';
