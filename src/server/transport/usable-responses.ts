import {
  type FeedListAnswer,
  type FeedPostAnswer,
  type LogonAnswer,
  type ServerAnswer,
  success,
} from './server-messages';

/** What the readers of an answer can't do without, by the path that was asked. */
const needed: Readonly<Record<string, (answer: never) => unknown>> = {
  '/Logon': signedOn,
  '/LogonWithOneTimePassword': signedOn,
  '/v2/Feed/List': (answer: FeedListAnswer) => dataOrCode(answer, answer.timestamp || answer.feeds),
  '/v2/Feed/Post': ({ responseCode }: Partial<FeedPostAnswer>) => responseCode,
};
/** Of these, any answer says that the server has done it. */
const doneByAny = ['/Logout', '/FeedbackSubmit', '/v2/RegisterDevice'];

function signedOn({ logonResult }: Partial<LogonAnswer>) {
  return dataOrCode(logonResult, logonResult?.token && logonResult.userID);
}

/** A successful response must contain data; for an error, its code is enough. */
function dataOrCode(answer: Partial<ServerAnswer> | null | undefined, news: unknown) {
  return answer?.responseCode === success ? news : answer?.responseCode;
}

export function isUsable(path: string, answer: unknown): boolean {
  if (doneByAny.includes(path)) return true;
  const news = needed[path];
  return !!answer && (!news || !!news(answer as never));
}
