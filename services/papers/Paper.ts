import type { Text } from '../drawnPages/language.ts';

/** A legal or help page. An empty line begins a new paragraph. */
export type Paper = {
  title: Text;
  lead: Text;
  parts: { title: Text; text: Text }[];
  /** The parts are questions, and each answer opens with a tap. */
  isQuestions?: boolean;
};
