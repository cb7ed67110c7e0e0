/*
 * Builds web addresses that sign the user on and then lead to a community page, and opens them in
 * the browser. A page address is put together from a path, the current farm and the query, then
 * wrapped as the return address of a login form whose location is requested from the server each
 * time. The address methods can fail, so callers that want errors shown pass them to
 * openUrlAndLogin as a function.
 */
import { inject, Injectable } from '@angular/core';

import { type AnalyticsEvent } from '@/core/analytics/analytics-names';
import { appConfig } from '@/core/configuration/app-config';
import { BrowserService } from '@/core/device/browser.service';
import { ErrorService } from '@/core/errors/error.service';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { FarmService } from '@/server/farm-data/farm.service';
import { NetworkService } from '@/server/network/network.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { ApiService } from '@/server/transport/api.service';
import { success } from '@/server/transport/server-messages';

import { WebSettingsService } from './web-settings.service';

const channel = 'COMMUNITY_SETTINGS';
const community = 'CORVANE_IDENTITY_COMMUNITY';

/**
 * Keyed by community name. Both the entry and its address may be absent, so readers have to check
 * for each.
 */
type CommunitySettings = Record<string, { loginFormUrl?: string } | undefined>;

/** Opens the co-operative's community pages with the user already signed on. */
@Injectable({ providedIn: 'root' })
export class CommunityService {
  private readonly webSettingsService = inject(WebSettingsService);
  private readonly userSessionService = inject(UserSessionService);
  private readonly farmService = inject(FarmService);
  private readonly apiService = inject(ApiService);
  private readonly networkService = inject(NetworkService);
  private readonly browserService = inject(BrowserService);
  private readonly alertService = inject(AlertService);
  private readonly spinnerService = inject(SpinnerService);
  private readonly errorService = inject(ErrorService);
  private readonly gaService = inject(FirebaseAnalyticsService);

  /**
   * The suffix goes after the whole query and is encoded with it as part of the return address.
   */
  getPlxUrl(query: Record<string, string>, suffix = ''): Promise<string> {
    return this.getCommunityUrl(this.webSettingsService.getPathSalesforcePlexa(), query, suffix);
  }

  getPracticesAndProceduresUrl(): Promise<string> {
    const path = this.webSettingsService.getPathSalesforcePracticesAndProcedures();
    return this.getCommunityUrl(path, { utm_source: 'app_vantelle_practices_procedures' });
  }

  getVantelleWebpageUrl(): Promise<string> {
    const path = this.webSettingsService.getPathSalesforceRecordings();
    return this.getCommunityUrl(path, { utm_source: 'app_vantelle_left_menu' });
  }

  /** Never fails: errors are shown to the user. */
  async openUrlAndLogin(
    addressBuilder: () => Promise<string>,
    analyticsEvent?: AnalyticsEvent,
  ): Promise<void> {
    if (await this.networkService.isOfflineNow()) return this.alertService.infoOffline();
    await this.spinnerService.showSpinner(appConfig.messages.pleaseWait);
    try {
      // The builder is called only now, so its requests start after the offline check and under
      // the spinner, and its failure lands in the catch below.
      const address = await addressBuilder();
      await this.spinnerService.dismissSpinner();
      this.browserService.openWindow(address);
      // Reached only once the address was built and handed to the browser, so failed attempts are
      // not counted.
      if (analyticsEvent) this.gaService.trackEvent(analyticsEvent);
    } catch (error) {
      await this.alertService.alert(error);
    }
  }

  /** An address that signs the user on, once, and then redirects to `returnAddress`. */
  async getSignOnUrl(returnAddress: string): Promise<string> {
    const loginForm = await this.loadLoginFormUrl();
    // The form address must already contain a query, because retURL is joined on with "&".
    // Encoding keeps the return address in one piece: "/x?f=77&a=b" becomes
    // "%2Fx%3Ff%3D77%26a%3Db", so its own "&" doesn't end the parameter.
    return `${this.apiService.getApiEndpoint()}/${loginForm}&retURL=${encodeURIComponent(returnAddress)}`;
  }

  private async getCommunityUrl(path: string, query: Record<string, string>, suffix = ''): Promise<string> {
    const farm = await this.farmService.loadCurrentFarmSummary();
    // Without a current farm the spread adds nothing and f is left out. The query is spread last,
    // so an f given there would replace the farm's id.
    const values = Object.entries({ ...(farm && { f: farm.id }), ...query });
    const returnAddress = `${path}?${values.map(([name, value]) => `${name}=${value}`).join('&')}${suffix}`;
    // Added after the encoded return address, so this flag belongs to the sign-on address and not
    // to the page that follows.
    return `${await this.getSignOnUrl(returnAddress)}&skipOpenUrlService`;
  }

  private async loadLoginFormUrl(): Promise<string> {
    const session = await this.userSessionService.loadSession();
    if (!session)
      return this.errorService.reject('Nobody is signed in who could be signed on to the web portal');
    const { responseCode, feeds } = await this.apiService.feedList(
      session.token,
      null,
      [channel],
      [{ channel, communities: [community] }],
    );
    // The cast checks nothing at run time. Optional steps turn a missing channel, community or
    // address into undefined, which the next test catches.
    const loginForm = (feeds?.[channel]?.data as CommunitySettings | undefined)?.[community]?.loginFormUrl;
    // Both conditions count: a successful response may still carry no login form for this
    // community.
    if (responseCode !== success || !loginForm) {
      return this.errorService.reject(`No sign-on to the web portal, responseCode: ${responseCode}`);
    }
    return loginForm;
  }
}
