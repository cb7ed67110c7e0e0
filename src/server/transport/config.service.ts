import { inject, Injectable } from '@angular/core';

import { buildSettings } from '@/core/configuration/build-settings';
import { BUILD_LOGIN_SETTINGS_ENABLED, BUILD_MODE } from '@/core/configuration/build-values';
import { type ServerAddresses, type ServerType } from '@/core/configuration/settings';
import { SessionStorageService } from '@/server/storage/session-storage.service';

interface ServerConfig {
  serverType: ServerType;
  /** Kept also while another type is selected, so that a tester needn't enter it again. */
  customUrl: string | null;
}

/** Decides which record server the app talks to: always the production server, unless the build lets testers choose. */
@Injectable({ providedIn: 'root' })
export class ConfigService {
  private readonly buildMode = inject(BUILD_MODE);
  private readonly buildLoginSettingsEnabled = inject(BUILD_LOGIN_SETTINGS_ENABLED);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly key = 'config:serverConfig';
  private serverConfig: ServerConfig = { serverType: 'production', customUrl: null };
  private readonly loaded = this.buildLoginSettingsEnabled ? this.loadServerConfig() : Promise.resolve();

  /** To be awaited before any request, which could otherwise go to another server than the one selected. */
  whenLoaded(): Promise<void> {
    return this.loaded;
  }

  getServerType(): ServerType {
    return this.serverConfig.serverType;
  }

  getCustomUrl(): string | null {
    return this.serverConfig.customUrl;
  }

  getApiEndpoint(): string {
    const { serverType, customUrl } = this.serverConfig;
    return serverType === 'custom' && customUrl !== null ? customUrl : this.getEnvConfig('apiEndpoint');
  }

  getEnvConfig(key: keyof ServerAddresses): string {
    return buildSettings.servers[this.serverConfig.serverType][key];
  }

  async setServerConfig(serverType: ServerType, customUrl: string | null): Promise<void> {
    await this.loaded;
    this.serverConfig = { serverType, customUrl };
    await this.sessionStorageService.saveValue(this.key, this.serverConfig);
  }

  /** Testers' devices get push messages from the test servers, everybody else's from the production server. */
  isRegisterDeviceEnabledForServerType(): boolean {
    return this.buildLoginSettingsEnabled === (this.getServerType() !== 'production');
  }

  isBuildModeProduction(): boolean {
    return this.buildMode === 'prod';
  }

  private async loadServerConfig() {
    this.serverConfig = await this.sessionStorageService.loadValue<ServerConfig>(this.key, {
      serverType: 'INT',
      customUrl: buildSettings.servers.custom.apiEndpoint,
    });
  }
}
