/** A chat in which bots answer instead of the assistant. */
export const isBotKind = (kind: string | null) => kind === 'bot_dm' || kind === 'bot_group';
