import { addressIn } from '@/core/texts/web-address';

/** The address of a web page. The values of the query are encoded. */
export function webAddress(
  base: string,
  path: string,
  query: Record<string, string> = {},
  hash = '',
): string {
  const place = `${base.replace(/\/+$/, '')}/${path.replace(/^\/+/, '')}`;
  const values = Object.entries(query).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
  return place + (values.length ? `?${values.join('&')}` : '') + (hash ? `#${hash}` : '');
}

/**
 * Whether a link leads to a site, or to a page below its path. Both are parsed first: a link that only begins with the
 * site's address may lead anywhere.
 */
export function leadsTo(link: string, site: string): boolean {
  const [there, base] = [addressIn(link), addressIn(site)];
  if (!there || there.origin !== base?.origin) return false;
  return `${there.pathname}/`.startsWith(`${base.pathname.replace(/\/+$/, '')}/`);
}

/** Only web pages, mail and phone numbers: other links could start any app. */
export function isOpenable(link: string): boolean {
  return ['http:', 'https:', 'mailto:', 'tel:'].includes(addressIn(link)?.protocol ?? '');
}
