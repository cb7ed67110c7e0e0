/*
 * Holds the help texts of the pillars as plain data, keyed by page, with small builders that put
 * the texts into the `InfoElement` shape. The table has two kinds of entry. The four with `Mqf` in
 * their key have an achievement to record; the other four have a screen name instead and describe
 * a contribution. `PillarHelpComponent` tells them apart by whether `achievement` is there, not by
 * the key.
 */
import { type AnalyticsEvent, type ScreenName } from '@/core/analytics/analytics-names';
import { type InfoElement } from '@/records/practices-info';

/** What a pillar is about, what it asks of a farm and, in the current version, how that is verified. */
export interface PillarHelp {
  /**
   * `PillarHelpComponent` doesn't render the title, so showing it is up to the page around it.
   */
  readonly pageTitle: string;
  /**
   * Left out in the entries with an achievement, so code that reads it must allow for undefined.
   */
  readonly screenName?: ScreenName;
  /**
   * Plain text: the component interpolates it, so a tag in here would appear as typed.
   */
  readonly introduction: string;
  /**
   * A single element, so several paragraphs or a list have to be wrapped in a section.
   */
  readonly requirement: InfoElement;
  /**
   * Switches on the logo heading, the button and the verification section together. Without it, a
   * page has just the introduction and the requirement.
   */
  readonly achievement?: PillarAchievement;
}

/** Achievements are recorded on the framework's web pages. */
export interface PillarAchievement {
  /** Shown below the button that leads there. */
  readonly note: string;
  /** The app's screen that links there, and the section to open. */
  readonly query: { readonly utm_source: string; readonly section: string };
  /**
   * Includes the "#", and goes to `getPlxUrl` as a separate argument beside the query.
   */
  readonly anchor: string;
  /**
   * Without an event, a click still opens the web page, but nothing is tracked.
   */
  readonly event?: AnalyticsEvent;
}

/**
 * These builders have to stay above the constants that use them: `verification` and `pillarHelp`
 * call them while the module loads, and a `const` can't be read before its line has run.
 */
const section = (text: string, ...elements: InfoElement[]): InfoElement => ({
  type: 'section',
  level: '2',
  text,
  elements,
});
/**
 * The text may hold inline tags, such as the `<b>` around key words below.
 */
const p = (text: string): InfoElement => ({ type: 'p', text });
/**
 * Fixes the heading, so that entries pass only what stands below it: `contribution(p('Text'))` is
 * a level 2 section with this heading and one paragraph.
 */
const contribution = (...elements: InfoElement[]) =>
  section('YOUR CONTRIBUTION TOWARDS<br>PLEXA', ...elements);

/** Details of the verification are on the framework's web pages. */
export const verification = section(
  'VERIFICATION',
  p('<b>Record Your Achievements</b> also leads to what is checked, and how.'),
);
/**
 * Shared by the environment, co-operative and animals entries, so a change shows on three pages.
 * The people entry has a note of its own, which doesn't mention the records.
 */
const verifiedWithRecords =
  'Verification takes place at your annual farm dairy assessment, and when you submit the season’s farm dairy records.';

/**
 * `satisfies` checks each entry against `PillarHelp`, while `as const` keeps the exact keys and
 * values in the type. That makes `keyof typeof pillarHelp` the precise list of pages for the
 * component's `page` input: a new entry is accepted there at once, and a misspelt page fails to
 * compile. Annotating the constant as `Record<string, PillarHelp>` instead would let any string
 * through, and the lookup could then give undefined.
 */
export const pillarHelp = {
  EnvironmentPlanMqfPage: {
    pageTitle: 'ENVIRONMENT',
    introduction:
      'This focus area is about the land and water that your herd lives on. What stays in the soil feeds your pasture. What runs off is lost to you, and harms the streams that we all share.',
    requirement: section(
      'TO MEET THE ENVIRONMENT ACHIEVEMENT:',
      p('Have a farm environment plan in place.'),
      p('<b>You also need to meet at least three of the four key practices.</b>'),
      p('You find them under <b>Record Your Achievements</b>.'),
    ),
    achievement: {
      note: verifiedWithRecords,
      query: { utm_source: 'app_vantelle_environment_plan_page', section: 'EnvTellUs' },
      anchor: '#environment',
    },
  },
  CoopPillarHelpMqfPage: {
    pageTitle: 'CO-OPERATIVE & PROSPERITY',
    introduction:
      'This focus area is about what we earn together, and about the records that show how our milk was made.',
    requirement: section(
      'TO MEET THE CO-OPERATIVE AND PROSPERITY ACHIEVEMENT',
      p(
        'Keep full and accurate farm dairy records for the season, and submit them online by the date given there.',
      ),
    ),
    achievement: {
      note: verifiedWithRecords,
      query: { utm_source: 'app_vantelle_coop_pillar_help_page', section: 'CoopTellUs' },
      anchor: '#prosperity',
    },
  },
  AnimalsPillarHelpMqfPage: {
    pageTitle: 'ANIMALS',
    introduction:
      'This focus area is about your cows. A herd that is well fed, healthy and calm gives more milk, needs fewer treatments and is easier to work with.',
    requirement: section(
      'TO MEET THE ANIMALS ACHIEVEMENT',
      p(
        'Have an animal wellbeing plan that you have made with your vet, and that your vet has signed. It covers:',
      ),
      {
        type: 'ul',
        items: ['<b>Nutrition</b>', '<b>Health</b>', '<b>Environment</b>', '<b>Behaviour</b>'],
      },
      p('Review the plan every year.'),
    ),
    achievement: {
      note: verifiedWithRecords,
      query: { utm_source: 'app_vantelle_animals_pillar_support_page', section: 'AnimalTellUs' },
      anchor: '#animals',
    },
  },
  PeoplePillarHelpMqfPage: {
    pageTitle: 'PEOPLE AND COMMUNITY',
    introduction:
      'This focus area is about everyone who works on your farm, and those who live around it. People who are safe and well looked after stay, and do good work.',
    requirement: section(
      'TO MEET THE PEOPLE AND COMMUNITY ACHIEVEMENT',
      p(
        'Complete an independent health and safety assessment of your farm in full, at its foundation level. If you have no permanent employees, there are fewer questions to answer.',
      ),
    ),
    achievement: {
      note: 'Verification takes place at your annual farm dairy assessment.',
      query: { utm_source: 'app_vantelle_people_pillar_help_page', section: 'PeopleTellUs' },
      anchor: '#people',
      event: 'PLXPeopleDetailTellUsButton',
    },
  },
  MilkPillarHelpPage: {
    pageTitle: 'MILK',
    screenName: 'PLXMilkDetail',
    introduction:
      'Good milk is what we live on. Milk that is clean and well cooled keeps longer and makes better products.',
    requirement: contribution(
      p(
        'A month counts when its milk had a low somatic cell count and a low FEI on average, got no grades, and was supplied on enough days.',
      ),
      p('<b>Orvik</b> (L1): in three months of the season'),
      p('<b>Selmar</b> (L2): in six months of the season'),
      p('<b>Dunral</b> (L3): in the whole season'),
      p('At every level, a farm without a grade in the full year is endorsed as grade free.'),
    ),
  },
  EnvironmentPlanPage: {
    pageTitle: 'ENVIRONMENT',
    screenName: 'PLXEnvDetail',
    introduction: 'We all live on healthy land and clean water, and so will those who farm here after us.',
    requirement: contribution(
      p(
        'Have a farm environment plan: it shows where your farm can lose soil and nutrients, and what you will do about it.',
      ),
    ),
  },
  CoopPillarHelpPage: {
    pageTitle: 'CO-OP & PROSPERITY',
    screenName: 'PLXProsperityDetail',
    introduction:
      'The co-operative belongs to its farmers. It does well when they know what is going on, and have their say.',
    requirement: contribution(p('Take part in the co-operative as an engaged member.')),
  },
  AnimalsPillarHelpPage: {
    pageTitle: 'ANIMALS',
    screenName: 'PLXAnimalsDetail',
    introduction:
      'Cows that are well looked after are healthier and give more milk. That is good for them, for you, and for the name of our milk.',
    requirement: contribution(
      p('Have an animal health plan that you have made with your vet, and review it at least once a year.'),
    ),
  },
} as const satisfies Record<string, PillarHelp>;
