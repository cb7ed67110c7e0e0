/*
 * Sends a user's text to the server, followed by a block of details about the account, the app and
 * the device. It needs a loaded session, which supplies the token for the request and the user's
 * name for the text; without one it rejects before it sends. A response code other than success
 * turns into a rejection too, so a caller whose promise resolves can count the feedback as taken.
 */
import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { DateService } from '@/core/dates/date.service';
import { type Moment } from '@/core/dates/time';
import { AppInfoService } from '@/core/device/app-info.service';
import { AppVersionService } from '@/core/device/app-version.service';
import { DeviceService } from '@/core/device/device.service';
import { ErrorService } from '@/core/errors/error.service';
import { type UserSession, UserSessionService } from '@/server/session/user-session.service';
import { ApiService } from '@/server/transport/api.service';
import { type ServerResponse, success } from '@/server/transport/server-messages';

/** Sends a user's feedback, with details for an investigation. */
@Injectable({ providedIn: 'root' })
export class FeedbackService {
  private readonly apiService = inject(ApiService);
  private readonly appInfoService = inject(AppInfoService);
  private readonly appVersionService = inject(AppVersionService);
  private readonly dateService = inject(DateService);
  private readonly deviceService = inject(DeviceService);
  private readonly errorService = inject(ErrorService);
  private readonly userSessionService = inject(UserSessionService);

  async feedbackSubmit(text: string): Promise<Partial<ServerResponse>> {
    const session = await this.userSessionService.loadSession();
    if (!session) return this.errorService.reject('Nobody is signed in who could send feedback');
    const answer = await this.apiService.feedbackSubmit(session.token, this.buildFeedbackText(session, text));
    // The default applies to a missing code, so an empty object counts as success. The answer
    // itself has to be an object, since destructuring null throws.
    const { responseCode = success } = answer;
    if (responseCode === success) return answer;
    // The message holds the code alone, which keeps the user's name and text out of the error.
    return this.errorService.reject(`The server took no feedback, responseCode: ${responseCode}`);
  }

  private buildFeedbackText(session: UserSession, text: string): string {
    // The keys are the labels that the reader sees, and their order is the order of the lines.
    const details = {
      App: appConfig.displayName,
      'Logged-in Username': session.userName,
      'Logged-in User ID': session.userID,
      'App Version': this.appVersionService.getAppVersion(),
      'Device ID': this.deviceService.getDeviceID(),
      'Device Type': this.deviceService.getDeviceType(),
      'OS Version': this.deviceService.getDeviceOSVersion(),
      'App Start Time': this.format(this.appInfoService.getAppStartTime()),
      'API Last Data Update': this.format(session.apiLastUpdated),
      'Local Last Data Update': this.format(session.localLastUpdated),
    };
    // A missing value leaves its label with nothing after it. Each line brings its own line break,
    // hence the join without a separator.
    const lines = Object.entries(details).map(([label, value]) => `${label}: ${value ?? ''}\n`);
    return `${text}\n\n**Details**\n${lines.join('')}`;
  }

  private format(time?: Moment): string {
    return this.dateService.formatMoment(time, 'h:mm:ssa, D MMMM YYYY');
  }
}
