/*
 * Shortens the Markdown of a share image without cutting through a picture or card block. Text
 * between blocks counts towards the character limit, and blocks count separately.
 */
import { cutText } from '@/lib/cutText';
import { SHARE_CARD_INFO, SHARE_IMAGE_INFO } from './shareBlocks';

export type ShareCut = {
  text: string;
  /** Characters outside of blocks. */
  chars: number;
  /** Cards and pictures. */
  blocks: number;
  cut: boolean;
};

/**
 * The closing fence must end its line, but the lookahead leaves the line break to the next piece
 * of text, where it counts as a character.
 */
const BLOCK = new RegExp(`\`\`\`(?:${SHARE_IMAGE_INFO}|${SHARE_CARD_INFO})\\n[^\\n]*\\n\`\`\`(?=\\n|$)`, 'g');

/** Cuts a text after `maxChars` characters or `maxBlocks` cards and pictures. */
export function cutShareMarkdown(text: string, maxChars: number, maxBlocks: number): ShareCut {
  let result = '';
  let usedChars = 0;
  let usedBlocks = 0;
  let from = 0;
  // Appends a segment, or only its beginning if the rest of the limit is too small; false means
  // that the text ends here.
  const addText = (segment: string): boolean => {
    const fits = usedChars + segment.length <= maxChars;
    result += fits ? segment : cutText(segment, maxChars - usedChars);
    usedChars = fits ? usedChars + segment.length : maxChars;
    return fits;
  };
  for (const match of text.matchAll(BLOCK)) {
    const fits = addText(text.slice(from, match.index));
    // A block over the limit also ends the text, even if characters are left.
    if (!fits || usedBlocks >= maxBlocks)
      return { text: result, chars: usedChars, blocks: usedBlocks, cut: true };
    result += match[0];
    usedBlocks += 1;
    from = match.index + match[0].length;
  }
  const fits = addText(text.slice(from));
  return { text: result, chars: usedChars, blocks: usedBlocks, cut: !fits };
}
