/*
 * Lets the user pick one of several servers, or type the address of another one, and stores the
 * choice. The two signals start with the current configuration and act as a draft: taps and typing
 * change only them. Done hands both to the configuration, announces the change and closes the
 * page. Leaving in another way changes nothing.
 */
import { Component, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { IconComponent } from '@/components/icon/icon.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { type ServerType } from '@/core/configuration/settings';
import { EventService } from '@/core/events/event.service';
import { Page } from '@/navigation/pages/page';
import { ConfigService } from '@/server/transport/config.service';

/** Selects the record server. Only builds for testers link here. */
@Component({
  selector: 'page-server-preferences',
  imports: [IconComponent, IonContent, PageHeaderComponent],
  template: `
    <page-header statusBarColor="darkText">Server Preferences</page-header>
    <ion-content>
      <div class="rows">
        @for (type of serverTypes; track type.value) {
          @let isOn = type.value === serverType();
          <button
            class="row low"
            [class.server-type-selected]="isOn"
            [attr.aria-pressed]="isOn"
            (click)="serverType.set(type.value)"
          >
            <span class="tick" [class.on]="isOn">
              @if (isOn) {
                <app-icon name="check" />
              }
            </span>
            <span>{{ type.label }}</span>
          </button>
        }
      </div>
      <div class="form">
        @if (serverType() === 'custom') {
          <div class="field">
            <label for="customUrl">Custom URL</label>
            <input
              #url
              id="customUrl"
              type="url"
              autocapitalize="off"
              [value]="customUrl()"
              (input)="customUrl.set(url.value)"
            />
          </div>
        }
        <button class="button" (click)="save()">Done</button>
      </div>
    </ion-content>
  `,
})
export class ServerPreferencesPage extends Page {
  private readonly configService = inject(ConfigService);
  private readonly eventService = inject(EventService);

  /**
   * Shown in this order. The values are what gets stored and the labels are only for display.
   * 'custom' is special: the template shows the URL field for it alone.
   */
  protected readonly serverTypes: readonly { value: ServerType; label: string }[] = [
    { value: 'INT', label: 'INT Server' },
    { value: 'STG', label: 'STG Server' },
    { value: 'production', label: 'PRD Server' },
    { value: 'custom', label: 'Custom Server' },
  ];
  /**
   * Read once, when the page is created. `configService` has to be declared above, since class
   * fields are set in order.
   */
  protected readonly serverType = signal(this.configService.getServerType());
  /**
   * Kept apart from the type, so a typed URL survives a switch to another server and back while
   * the page is open.
   */
  protected readonly customUrl = signal(this.configService.getCustomUrl());

  /**
   * The order matters. Listeners are told only after the configuration has been set, so they can
   * read the new one. If setting it fails, nothing is announced and the page stays open. The URL
   * is passed along for the other server types too, not just for 'custom', and it isn't checked
   * here.
   */
  protected async save() {
    await this.configService.setServerConfig(this.serverType(), this.customUrl());
    this.eventService.publish('serverPreferences:updated');
    await this.leave();
  }
}
