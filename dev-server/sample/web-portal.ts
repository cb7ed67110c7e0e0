import type { SubjectSample } from './sample.ts';

/** Where the app signs its user on to the co-operative's web pages. */
export function webPortal(): SubjectSample {
  return {
    lists: {
      COMMUNITY_SETTINGS: {
        CORVANE_IDENTITY_COMMUNITY: { loginFormUrl: 'portal/sign-on?community=farmers' },
      },
    },
  };
}
