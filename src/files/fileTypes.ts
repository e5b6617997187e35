const setOf = (names: string): ReadonlySet<string> => new Set(names.split(' '));

/** File extensions by type of preview. The first set that contains an extension counts. */
export const MODEL_EXTS = setOf('stl step stp iges igs obj ply off 3mf glb gltf');
export const SPREADSHEET_EXTS = setOf('xlsx xls ods csv tsv');
export const PAGED_EXTS = setOf('pdf doc docx odt rtf ppt pptx odp ai');
export const MARKDOWN_EXTS = setOf('md markdown note');
/** Files with these extensions count as text/plain if they have no MIME type of their own. */
export const TEXT_EXTS = setOf(
  'txt json jsonl log yaml yml py js mjs cjs jsx ts tsx sh bash zsh sql xml ini toml css scss java kt c cc cpp ' +
    'h hpp cs go rs rb php swift lua r ics conf cfg env properties srt vtt tex vue diff patch rst',
);
export const DECK_EXTS = setOf('ppt pptx odp key');

const CONVERTED_EXTS = setOf('tif tiff psd tga jp2');
const CONVERTED_TYPES = setOf('image/tiff image/vnd.adobe.photoshop image/x-photoshop image/x-tga image/jp2');

/** In lower case. A name without a dot is returned as a whole, because some callers pass only the extension. */
export const fileExt = (name = ''): string => name.slice(name.lastIndexOf('.') + 1).toLowerCase();

/** "text/html" for "Text/HTML; charset=utf-8". */
export const plainMime = (mime = ''): string => mime.replace(/;.*/s, '').trim().toLowerCase();

/** Phones can't display these pictures, so the server converts them. */
export const isDrawnImage = (name?: string, mime?: string): boolean =>
  CONVERTED_EXTS.has(fileExt(name)) || CONVERTED_TYPES.has(plainMime(mime));

export const isSvg = (name?: string, mime?: string): boolean =>
  /\.svg$/i.test(name ?? '') || plainMime(mime) === 'image/svg+xml';
