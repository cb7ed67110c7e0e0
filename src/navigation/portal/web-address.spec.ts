/*
 * Checks how links are compared with a site, put together and admitted, mostly with links that
 * look right as text but lead elsewhere once parsed.
 */
import { isOpenable, leadsTo, webAddress } from './web-address';

// Parsing drops the default port 443, lowers the case of the host and resolves `..`, so
// `/portal/../elsewhere` counts as `/elsewhere`. What stands before an `@` is a user name, not the
// host.
it.each([
  ['https://farms.example/portal', true],
  ['https://farms.example/portal/milk?month=3', true],
  ['https://FARMS.example:443/portal/', true],
  ['https://farms.example/portal-of-others', false],
  ['https://farms.example/portal/../elsewhere', false],
  ['https://farms.example.evil.example/portal', false],
  ['https://farms.example@evil.example/portal', false],
  ['http://farms.example/portal', false],
  ['/portal', false],
])('signs a user on for %s: %s', (link, expected) => {
  expect(leadsTo(link, 'https://farms.example/portal')).toBe(expected);
});

it('puts an address together', () => {
  // The slashes where base and path meet become one.
  expect(
    webAddress('https://a.example/', '/milk', { when: 'a&b', to: 'https://b.example/?c=d' }, 'top'),
  ).toBe('https://a.example/milk?when=a%26b&to=https%3A%2F%2Fb.example%2F%3Fc%3Dd#top');
  expect(webAddress('', '/redirect')).toBe('/redirect');
});

it.each([
  ['https://farms.example/milk', true],
  ['tel:0800 555 010', true],
  ['mailto:help@farms.example', true],
  ['javascript:alert(1)', false],
  [' JavaScript:alert(1)', false],
  ['file:///data/records', false],
  ['intent://scan/#Intent;end', false],
  ['farms.example', false],
])('opens %s: %s', (link, expected) => {
  expect(isOpenable(link)).toBe(expected);
});
