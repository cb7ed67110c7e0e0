import type { PageTable } from '@/navigation/page-loader.service';

/** The pages that exist. One that can be the first on the screen is imported here; all others load when opened. */
export const pageTable: PageTable = {};
