import { cutText } from '@/lib/cutText';
import { SHARE_CARD_INFO, SHARE_IMAGE_INFO } from './shareBlocks';

export type ShareCut = {
  text: string;
  /** Characters outside of blocks. */
  chars: number;
  blocks: number;
  cut: boolean;
};

const BLOCK = new RegExp(`\`\`\`(?:${SHARE_IMAGE_INFO}|${SHARE_CARD_INFO})\\n[^\\n]*\\n\`\`\`(?=\\n|$)`, 'g');

export function cutShareMarkdown(text: string, chars: number, blocks: number): ShareCut {
  let kept = '';
  let counted = 0;
  let taken = 0;
  let from = 0;
  const take = (segment: string): boolean => {
    const fits = counted + segment.length <= chars;
    kept += fits ? segment : cutText(segment, chars - counted);
    counted = fits ? counted + segment.length : chars;
    return fits;
  };
  for (const match of text.matchAll(BLOCK)) {
    const fits = take(text.slice(from, match.index));
    if (!fits || taken >= blocks) return { text: kept, chars: counted, blocks: taken, cut: true };
    kept += match[0];
    taken += 1;
    from = match.index + match[0].length;
  }
  const fits = take(text.slice(from));
  return { text: kept, chars: counted, blocks: taken, cut: !fits };
}
