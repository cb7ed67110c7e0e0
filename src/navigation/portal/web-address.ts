import { addressIn } from '@/core/texts/web-address';

/** A place on a web site; values are encoded. */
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
 * Whether a link leads to a site or below a part of it. Compared as a browser reads them: a text that only begins like
 * the site's address may lead anywhere.
 */
export function leadsTo(link: string, site: string): boolean {
  const [there, base] = [addressIn(link), addressIn(site)];
  if (!there || there.origin !== base?.origin) return false;
  return `${there.pathname}/`.startsWith(`${base.pathname.replace(/\/+$/, '')}/`);
}

/** Web pages, mail and phone numbers: another address could start anything on the phone. */
export function isOpenable(link: string): boolean {
  return ['http:', 'https:', 'mailto:', 'tel:'].includes(addressIn(link)?.protocol ?? '');
}
