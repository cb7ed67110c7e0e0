/*
 * Sorts a link by where it leads, and either passes it through the community sign-on or hands it
 * to the browser or the phone. A signed-on page travels nested: its address becomes the
 * `redirectUrl` of a redirect path, and CommunityService makes a sign-on address from that path.
 * Base addresses and paths are read at the time of the call, so changed settings apply to the next
 * link.
 */
import { inject, Injectable } from '@angular/core';

import { BrowserService } from '@/core/device/browser.service';
import { TelephonyService } from '@/core/device/telephony.service';
import { NavigationService } from '@/navigation/navigation.service';

import { CommunityService } from './community.service';
import { isOpenable, leadsTo, webAddress } from './web-address';
import { WebSettingsService } from './web-settings.service';

/** Opens web pages. On the farmers' own sites, the user is signed on already. */
@Injectable({ providedIn: 'root' })
export class OpenWebService {
  private readonly webSettingsService = inject(WebSettingsService);
  private readonly communityService = inject(CommunityService);
  private readonly browserService = inject(BrowserService);
  private readonly navigationService = inject(NavigationService);
  private readonly telephonyService = inject(TelephonyService);

  /** For links in texts that come from outside. */
  async openExternalLink(url: string): Promise<void> {
    if (!isOpenable(url)) {
      console.warn('OpenWebService.openExternalLink: not an address to open');
      return;
    }
    const business = this.webSettingsService.getBaseUrlQuenlowBusiness();
    const shops = [
      this.webSettingsService.getBaseUrlQuenlowRewards(),
      this.webSettingsService.getBaseUrlQuenlowStores(),
    ];
    const shop = shops.find((site) => leadsTo(url, site));
    // Files below `/assets` skip the sign-on: `/assets/guide.pdf` on the business site goes to the
    // browser, `/dashboard` does not.
    if (leadsTo(url, business) && !leadsTo(url, `${business}/assets`)) {
      await this.openSignedOn(new URL(url).href);
    } else if (shop) {
      // A shop has a login path of its own. The page asked for rides along as `relay_state`,
      // encoded here and once more inside `redirectUrl`.
      const path = this.webSettingsService.getPathQuenlowStoreRewardsLogin();
      await this.openSignedOn(webAddress(shop, path, { relay_state: new URL(url).href }));
    } else if (url.startsWith('tel:')) {
      this.telephonyService.makeCall(url.slice('tel:'.length));
    } else {
      this.browserService.openWindow(url);
    }
  }

  openQuenlowBusiness(path: string, queryParams: Record<string, string> = {}, hash?: string): Promise<void> {
    const business = this.webSettingsService.getBaseUrlQuenlowBusiness();
    return this.openSignedOn(webAddress(business, path, queryParams, hash));
  }

  private openSignedOn(redirectUrl: string): Promise<void> {
    const redirect = webAddress('', this.webSettingsService.getPathSalesforceExternalRedirect(), {
      redirectUrl,
    });
    return this.communityService.openUrlAndLogin(async () => {
      // The address comes first: if getSignOnUrl rejects, the menu stays open.
      const address = await this.communityService.getSignOnUrl(redirect);
      await this.navigationService.closeMenu();
      return address;
    });
  }
}
