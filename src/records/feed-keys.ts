/** Storage keys of channels whose data is the same for all farms. */
export const feedKeys = {
  FARMS_SUMMARY: 'feed:FARMS_SUMMARY:farmSummaries',
  FARMS_USERS: 'feed:FARMS_USERS:',
  TORV_AGRICHEMICAL_PRODUCTS: 'feed:TORV_AGRICHEMICAL_PRODUCTS:',
  TORV_AGRICHEMICAL_PRODUCTS_GLOBAL: 'feed:TORV_AGRICHEMICAL_PRODUCTS_GLOBAL:',
  TORV_DISEASES: 'feed:TORV_DISEASES:',
  TORV_DRUG_CATEGORIES: 'feed:TORV_DRUG_CATEGORIES:',
  TORV_FEED_PRODUCTS: 'feed:TORV_FEED_PRODUCTS_GLOBAL:',
  TORV_FERTILISER_PRODUCTS: 'feed:TORV_FERTILISER_PRODUCTS_GLOBAL:',
  TORV_PLANTS: 'feed:TORV_PLANTS:',
  TORV_RED_PAGES_PDF: 'feed:TORV_RED_PAGES_PDF:',
  TORV_TEAT_SALVE_REASONS: 'feed:TORV_TEAT_SALVE_REASONS:',
} as const;

/** The users who made hygiene checks; they are downloaded with the months. */
export const mhcUsersKey = 'feed:TORV_MHC_DATA:users:';

/** The key without the version of the content, so that a new version replaces the old one. */
export function clientSettingKey(settingType: string): string {
  return `feed:CLIENT_SETTINGS:${settingType.replace(/_v\d+$/, '')}`;
}
