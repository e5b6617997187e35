/** Signs that show nothing, and those that turn a line around. Emoji and some scripts need their joiners. */
const UNSEEN =
  /(?!\t|\n|\u200c|\u200d|\ufe0f)[\p{Default_Ignorable_Code_Point}\p{Cc}\u2800]|(?:\u200c|\u200d|\ufe0f){3,}/gu;

/** A text from outside that says no more and nothing else than its reader sees. */
export const withoutUnseenSigns = (text: string): string => text.replace(UNSEEN, '');
