import { inject, Injectable } from '@angular/core';

import { EventService } from '@/core/events/event.service';

import { type NotificationType } from '@/server/push/notification-settings.service';
import { PushNotificationService } from '@/server/push/push-notification.service';

const hygieneCheck: NotificationType = 'HYGIENE_CHECK';

/** Opens the hygiene checks after a tap on their reminder. */
@Injectable({ providedIn: 'root' })
export class MhcLaunchService {
  private readonly pushNotificationService = inject(PushNotificationService);
  private readonly eventService = inject(EventService);

  navigateIfLaunchedFromMhcNotification(): void {
    const notification = this.pushNotificationService.getAndClearPendingNotification();
    if (notification?.['custom_messageType'] !== hygieneCheck) return;
    this.eventService.publish('mhcPushNotification:openedApp');
  }
}
