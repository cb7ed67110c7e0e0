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
  '/v2/Feed/List': (answer: FeedListAnswer) => toldBy(answer, answer.timestamp || answer.feeds),
  '/v2/Feed/Post': (answer: FeedPostAnswer) =>
    toldBy(
      answer,
      answer.payload?.some((result) => !!result),
    ),
};

function signedOn({ logonResult }: Partial<LogonAnswer>) {
  return toldBy(logonResult, logonResult?.token && logonResult.userID);
}

/** A refusal says enough with its code. */
function toldBy(answer: Partial<ServerAnswer> | null | undefined, news: unknown) {
  return answer?.responseCode === success ? news : answer?.responseCode;
}

export function isWhole(path: string, answer: unknown): boolean {
  const news = needed[path];
  return !!answer && (!news || !!news(answer as never));
}
