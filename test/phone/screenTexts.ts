import type { NativeSide } from './native/start';

type ViewNode = ReturnType<NativeSide['drawn']>[number];
export type Wanted = string | RegExp;

const CONTROLS = /button|link|tab|radio|switch|menuitem|checkbox/;

export const textOf = (at: ViewNode): string =>
  at.viewName === 'RCTRawText' ? String(at.props.text) : at.children.map(textOf).join('');

const isShown = ({ props }: ViewNode) => props.display !== 'none';

/** The view and all that is shown inside. */
export const within = (at: ViewNode): ViewNode[] => (isShown(at) ? [at, ...at.children.flatMap(within)] : []);

export const isSheet = ({ viewName }: ViewNode) => viewName === 'RCTModalHostView';
export const isControl = ({ viewName, props }: ViewNode) =>
  viewName !== 'RCTRawText' &&
  !!(props.onClick || props.isPressable || CONTROLS.test(String(props.accessibilityRole ?? '')));

const isDisabled = ({ props }: ViewNode) =>
  typeof props.accessibilityState === 'object' &&
  props.accessibilityState !== null &&
  Reflect.get(props.accessibilityState, 'disabled') === true;

/** As it is called by those who can't see it. */
export const nameOf = (at: ViewNode) => String(at.props.accessibilityLabel ?? textOf(at));
export const isField = ({ viewName }: ViewNode) => viewName === 'AndroidTextInput';
export const fieldName = ({ props }: ViewNode) => String(props.accessibilityLabel ?? props.placeholder ?? '');
export const canBePressed = (at: ViewNode) => isControl(at) && !isDisabled(at);

export const isCalled = (name: string, wanted: Wanted) =>
  typeof wanted === 'string' ? name === wanted : wanted.test(name);

/** The newest page, then the sheets and menus above it: who came last lies on top. */
export function layersOf(drawn: readonly ViewNode[]): ViewNode[] {
  const all = drawn.flatMap(within);
  const page = all.find(({ viewName }) => viewName === 'RNSScreenStack')?.children.at(-1);
  const sheets = all.filter(isSheet).sort((one, other) => one.tag - other.tag);
  return [...(page ? [page] : drawn), ...sheets];
}

const LETTER = /&#(\d+);/g;
const LINK = /\[([^\]]*)\]\(<?([^)>]*)>?\)/g;
const decode = (markdown: unknown) =>
  String(markdown).replace(LETTER, (_, code) => String.fromCodePoint(Number(code)));

/** Markdown is written by a view of its own. */
export const textsIn = (at: ViewNode) =>
  within(at).flatMap(({ viewName, props }) => {
    if (viewName === 'RCTRawText') return [String(props.text)];
    return props.markdown ? [decode(props.markdown).replace(LINK, '$1')] : [];
  });

/** Where the links of a markdown text lead, by their names. */
export const linksIn = ({ props }: ViewNode) =>
  [...decode(props.markdown ?? '').matchAll(LINK)].map(([, name = '', url = '']) => ({ name, url }));
