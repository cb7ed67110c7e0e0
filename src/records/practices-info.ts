/** The co-operative's advice on good practice. Its schema and the app's own texts are in `assets/data`. */
export interface PracticesInfoConfig {
  /** The version of the format. */
  specVersion: string;
  topics: readonly PracticesTopic[];
}

export interface PracticesTopic {
  topicName: string;
  subTopics: readonly PracticesSubTopic[];
}

export interface PracticesSubTopic {
  subTopicName: string;
  pageTitle: string;
  /** "practicesPage" is a placeholder for the farm's own document. */
  type: 'infoPage' | 'practicesPage';
  elements?: readonly InfoElement[];
}

export type InfoElement = InfoSection | InfoList | InfoLink | InfoText;

/** `text` is HTML. Only its words and their style are shown. */
interface Styled {
  text?: string;
  style?: Readonly<Record<string, string>>;
}

export interface InfoSection extends Styled {
  type: 'section';
  level?: string;
  elements?: readonly InfoElement[];
  /** Shown only while the section is closed. */
  compressedElements?: readonly InfoElement[];
  /** Shown only while it is open. */
  expandedElements?: readonly InfoElement[];
}

export interface InfoList extends Styled {
  type: 'ul' | 'ol';
  items?: readonly (string | InfoListItem)[];
}

export interface InfoListItem extends Styled {
  type?: 'li';
  elements?: readonly InfoElement[];
}

export interface InfoLink extends Styled {
  type: 'a';
  href?: string;
}

export interface InfoText extends Styled {
  type: 'p' | 'div';
}
