/*
 * Checks passwords and tokens against the server state, and hands out one-time passwords that open
 * a second way in. Both ways of signing on end in one private step, which turns away blocked users
 * and users without farms before it makes a token. Sessions are not kept here: signing on and off
 * are told to the state as events, and the state is asked later whom a token belongs to. Only the
 * one-time passwords live in this object.
 */
import type { ServerState, UserEntry } from './server-state.ts';

const oneTimePasswordLife = 5 * 60_000;

export type Answer = object;

export interface Refusal {
  responseCode: string;
  errorID: string;
  responseDescription: string;
}

/** Who is who: passwords, tokens, and the passwords that one app hands to another. */
export class SignOn {
  private readonly state: ServerState;
  private readonly time: () => number;
  private readonly oneTimePasswords = new Map<string, { user: UserEntry; ends: number }>();

  constructor(state: ServerState, time: () => number) {
    this.state = state;
    this.time = time;
  }

  logon(request: Record<string, unknown>): Answer {
    const user = this.state.users.find(({ userName }) => userName === request['userName']);
    // An unknown name and a wrong password get the same answer.
    if (!user || user.password !== request['password']) return { logonResult: refused('-2', 'LOGIN_FAILED') };
    return this.letIn(user);
  }

  logonWithOneTimePassword(request: Record<string, unknown>): Answer {
    const password = String(request['otp']);
    const handed = this.oneTimePasswords.get(password);
    // Deleted before it is checked, so a one-time password works once at most, and one that comes
    // too late is gone as well. The limit itself still counts: handed out at 0 ms, it works at
    // 300,000 ms and fails at 300,001.
    this.oneTimePasswords.delete(password);
    if (!handed || handed.ends < this.time()) {
      return { logonResult: refused('-2', 'LOGIN_FAILED_OTP_TOKEN_ERROR') };
    }
    return this.letIn(handed.user);
  }

  requestOneTimePassword(user: UserEntry): Answer {
    const otp = crypto.randomUUID();
    this.oneTimePasswords.set(otp, { user, ends: this.time() + oneTimePasswordLife });
    return { responseCode: '0', otp };
  }

  logout(token: unknown): Answer {
    // A token that stands for nobody also gets a success, but no event.
    if (this.state.userOfToken(token)) this.state.happened({ what: 'signed-off', token: String(token) });
    return { responseCode: '0' };
  }

  /** The user that a token stands for, or why it stands for nobody any more. */
  bearer(token: unknown): UserEntry | Refusal {
    const session = this.state.userOfToken(token);
    if (!session) return refused('-1', 'TOKEN_INVALID');
    const { user, signedOn } = session;
    if (user.refusal) return refused('-1', 'TOKEN_INVALID_ACCESS_DENIED');
    // Sessions from before the last password change end; one begun in the same millisecond goes
    // on.
    return user.passwordSet > signedOn ? refused('-1', 'TOKEN_INVALID_PASSWORD_CHANGED') : user;
  }

  private letIn(user: UserEntry): Answer {
    if (user.refusal) return { logonResult: refused('-2', user.refusal) };
    if (!user.farms.length) return { logonResult: refused('-3', 'LOGIN_FAILED_NO_FARMS') };
    const token = crypto.randomUUID();
    this.state.happened({ what: 'signed-on', token, userID: user.id });
    return { logonResult: { responseCode: '0', token, userID: user.id } };
  }
}

export function refused(responseCode: string, errorID: string): Refusal {
  return { responseCode, errorID, responseDescription: `The server refuses: ${errorID}` };
}

/**
 * Tells the two apart by one field, so a user entry must never get a field called responseCode.
 */
export function isRefusal(value: UserEntry | Refusal): value is Refusal {
  return 'responseCode' in value;
}
