const set = (names: string): ReadonlySet<string> => new Set(names.split(' '));

/** Endings by which a file gets its preview. A file counts by the first table that names it. */
export const MODEL_EXTS = set('stl step stp iges igs obj ply off 3mf glb gltf');
export const SPREADSHEET_EXTS = set('xlsx xls ods csv tsv');
export const PAGED_EXTS = set('pdf doc docx odt rtf ppt pptx odp ai');
export const MARKDOWN_EXTS = set('md markdown note');
/** Whatever else is text. Their type is plain text where they have none of their own. */
export const TEXT_EXTS = set(
  'txt json jsonl log yaml yml py js mjs cjs jsx ts tsx sh bash zsh sql xml ini toml css scss java kt c cc cpp ' +
    'h hpp cs go rs rb php swift lua r ics conf cfg env properties srt vtt tex vue diff patch rst',
);
/** Their pages are slides. */
export const DECK_EXTS = set('ppt pptx odp key');

const DRAWN_EXTS = set('tif tiff psd tga jp2');
const DRAWN_TYPES = set('image/tiff image/vnd.adobe.photoshop image/x-photoshop image/x-tga image/jp2');

/** In lower case. A name without a dot counts as a whole: some files are known by nothing but their type. */
export const fileExt = (name = ''): string => name.slice(name.lastIndexOf('.') + 1).toLowerCase();

/** Without the parameters that may follow. */
export const plainMime = (mime = ''): string => mime.replace(/;.*/s, '').trim().toLowerCase();

/** A picture that only the server can draw. */
export const isDrawnImage = (name?: string, mime?: string): boolean =>
  DRAWN_EXTS.has(fileExt(name)) || DRAWN_TYPES.has(plainMime(mime));

export const isSvg = (name?: string, mime?: string): boolean =>
  /\.svg$/i.test(name ?? '') || plainMime(mime) === 'image/svg+xml';
