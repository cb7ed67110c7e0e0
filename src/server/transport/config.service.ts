import { Injectable } from '@angular/core';

export type ServerType = 'production' | 'INT' | 'STG' | 'custom';

/** The server that a tester has chosen. */
export interface ServerConfig {
  serverType: ServerType;
  customUrl: string | null;
}

/** The addresses that belong to one server. */
export interface ServerAddresses {
  apiEndpoint: string;
  forgotPasswordURL: string;
  forgotUsernameUrl: string;
}

/** Decides which record server the app talks to. */
@Injectable({ providedIn: 'root' })
export class ConfigService {
  getServerType(): ServerType {
    throw new Error('not built yet');
  }

  getCustomUrl(): string | null {
    throw new Error('not built yet');
  }

  getApiEndpoint(): string {
    throw new Error('not built yet');
  }

  getEnvConfig(_key: keyof ServerAddresses): string {
    throw new Error('not built yet');
  }

  setServerConfig(_serverType: ServerType, _customUrl: string | null): Promise<void> {
    throw new Error('not built yet');
  }

  isRegisterDeviceEnabledForServerType(): boolean {
    throw new Error('not built yet');
  }

  isBuildModeProduction(): boolean {
    throw new Error('not built yet');
  }
}
