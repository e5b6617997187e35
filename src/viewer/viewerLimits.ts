/** Longer text is cut off, with a notice. */
export const TEXT_PREVIEW_MAX_CHARS = 2_000_000;
/** Longer markdown files are shown as plain text. */
export const MARKDOWN_RENDER_MAX_CHARS = 300_000;
export const HTML_PREVIEW_MAX_CHARS = 16_000_000;
export const SLIDES_MANIFEST_MAX_CHARS = 400_000;
export const ARCHIVE_LISTING_MAX_BYTES = 16_777_216;

export const ARCHIVE_ROW_HEIGHT = 58;
export const PAGE_GAP = 6;

export const CODE_VIEW_EXTS: ReadonlySet<string> = new Set(
  (
    'json jsonl yaml yml xml py js mjs cjs jsx ts tsx sh bash zsh sql ini toml css scss java kt c cc cpp h hpp cs ' +
    'go rs rb php swift lua r conf cfg env properties vue diff patch tex html htm'
  ).split(' '),
);

/** If a video hasn't started after this time, its next source is tried. */
export const VIDEO_WATCH_MS = 4000;

export const PRELOAD_QUEUE_MAX = 4;
export const PRELOAD_PARALLEL = 2;
export const PRELOAD_PAGE_COUNT = 3;
/**
 * Longer videos aren't downloaded in advance. The first limit is for metered networks, the second one for
 * others. In seconds.
 */
export const METERED_CLIP_MAX_S = 20;
export const STREAM_CLIP_MAX_S = 60;
/** After a failure, a video's smaller copy isn't downloaded again for this time. */
export const STREAM_RETRY_AFTER_MS = 180_000;
