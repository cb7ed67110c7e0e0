/** The colours that a component can be asked for by name; `src/theme` says which shade each use gets. */
export type ThemeColor = 'primary' | 'secondary' | 'danger' | 'light' | 'dark' | 'disabled';
