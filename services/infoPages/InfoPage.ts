import type { Text } from '../serverPages/language.ts';

/** A legal or help page. An empty line in its texts starts a new paragraph. */
export type InfoPage = {
  title: Text;
  lead: Text;
  parts: { title: Text; text: Text }[];
  /** Whether the parts are questions whose answers open on a tap. */
  isQuestions?: boolean;
};
