export type Scheme = 'light' | 'dark';

/** Write solid colors with six hex digits: views append two more for the alpha value. */
export type ThemeColors = {
  /** Background of primary buttons and selected marks. `onInk` is the color of text on it. */
  ink: string;
  onInk: string;
  bg: string;
  /** Cards, inputs and sheets. */
  surface: string;
  /** Pressed rows, quiet buttons, chips. */
  surfaceAlt: string;
  /** Secondary pills, round close buttons, notices. */
  surfaceHi: string;
  text: string;
  textDim: string;
  menuSecondary: string;
  menuBorder: string;
  menuSelected: string;
  onMenuSelected: string;
  /** Labels of selected options and of text buttons. */
  selected: string;
  /** Check marks, second lines and the tint of selected rows. */
  selectedSub: string;
  /** Hints, captions, placeholders, elapsed times. */
  textFaint: string;
  userBubble: string;
  accent: string;
  accentDim: string;
  accentSoft: string;
  focusRing: string;
  border: string;
  /** Borders with more contrast: secondary buttons, empty check marks, search fields. */
  borderHi: string;
  success: string;
  warning: string;
  danger: string;
  onDanger: string;
  dangerSoft: string;
  onDangerSoft: string;
  onAccent: string;
  scheme: Scheme;
  scrim: string;
};

const light: ThemeColors = {
  ink: '#15151a',
  onInk: '#ffffff',
  bg: '#FFFFFF',
  surface: '#F7F7F8',
  surfaceAlt: '#EFEFF1',
  surfaceHi: '#E6E6EA',
  text: '#15151A',
  textDim: '#6B6B73',
  menuSecondary: '#606068',
  menuBorder: '#D6D6DC',
  menuSelected: '#FFFFFF',
  onMenuSelected: '#15151A',
  selected: '#184F95',
  selectedSub: '#256ABF',
  textFaint: '#9A9AA2',
  userBubble: '#D6E6FF',
  accent: '#15151a',
  accentDim: '#3a3a3f',
  accentSoft: 'rgba(21,21,26,0.07)',
  focusRing: '#797980',
  border: '#E5E5EA',
  borderHi: '#D6D6DC',
  success: '#26744c',
  warning: '#8a6116',
  danger: '#bf3038',
  onDanger: '#ffffff',
  dangerSoft: 'rgba(191,48,56,0.10)',
  onDangerSoft: '#bf3038',
  onAccent: '#FFFFFF',
  scheme: 'light',
  scrim: 'rgba(0,0,0,0.55)',
};

const dark: ThemeColors = {
  ink: '#f2f2f7',
  onInk: '#15151a',
  bg: '#212121',
  surface: '#2A2A2A',
  surfaceAlt: '#303030',
  surfaceHi: '#3A3A3A',
  text: '#ECECEC',
  textDim: '#A8A8A8',
  menuSecondary: '#B5B5B5',
  menuBorder: '#505050',
  menuSelected: '#EEEEEE',
  onMenuSelected: '#15151A',
  selected: '#6DA7EC',
  selectedSub: '#5598E7',
  textFaint: '#808080',
  userBubble: '#263A55',
  accent: '#f2f2f7',
  accentDim: '#d0d0d4',
  accentSoft: 'rgba(242,242,247,0.12)',
  focusRing: '#b5b5bb',
  border: '#383838',
  borderHi: '#4A4A4A',
  success: '#3FB97A',
  warning: '#d7b56d',
  danger: '#FF6B6B',
  onDanger: '#15151a',
  dangerSoft: 'rgba(255,107,107,0.14)',
  onDangerSoft: '#FF8080',
  onAccent: '#15151a',
  scheme: 'dark',
  scrim: 'rgba(0,0,0,0.6)',
};

export const palettes: Readonly<Record<Scheme, ThemeColors>> = { light, dark };

/** Cards are brighter than the page in both palettes. */
export const pageSurfaces = (colors: ThemeColors) =>
  colors.scheme === 'light'
    ? { page: colors.surfaceAlt, card: colors.bg, chip: colors.surfaceHi, pill: colors.surface }
    : { page: colors.bg, card: colors.surface, chip: colors.surfaceHi, pill: colors.surfaceAlt };

/** The keys are stored with bots, so they must not change. */
export const botTones = {
  slate: '#687987',
  moss: '#727f66',
  clay: '#a17d70',
  sand: '#9a896b',
  plum: '#89748b',
  teal: '#638785',
  rust: '#a07360',
  ink: '#555961',
} as const;
