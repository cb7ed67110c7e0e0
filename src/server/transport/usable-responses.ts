import {
  type FeedListResponse,
  type FeedPostResponse,
  type LogonResponse,
  type ServerResponse,
  success,
} from './server-messages';

/** Returns what the app can't do without in a response, by the path of the request. */
const requiredPart: Readonly<Record<string, (response: never) => unknown>> = {
  '/Logon': signedOn,
  '/LogonWithOneTimePassword': signedOn,
  '/v2/Feed/List': (response: FeedListResponse) => dataOrCode(response, response.timestamp || response.feeds),
  '/v2/Feed/Post': ({ responseCode }: Partial<FeedPostResponse>) => responseCode,
};
/** Paths for which any response means that the server has carried out the request. */
const alwaysUsable = ['/Logout', '/FeedbackSubmit', '/v2/RegisterDevice'];

function signedOn({ logonResult }: Partial<LogonResponse>) {
  return dataOrCode(logonResult, logonResult?.token && logonResult.userID);
}

/** A successful response must contain data; for an error, its code is enough. */
function dataOrCode(response: Partial<ServerResponse> | null | undefined, data: unknown) {
  return response?.responseCode === success ? data : response?.responseCode;
}

export function isUsable(path: string, response: unknown): boolean {
  if (alwaysUsable.includes(path)) return true;
  const partOf = requiredPart[path];
  return !!response && (!partOf || !!partOf(response as never));
}
