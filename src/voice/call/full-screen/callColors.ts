const INK = '#15151A';

export const callColors = (isDark: boolean) =>
  isDark
    ? {
        text: '#FFFFFF',
        dim: 'rgba(255,255,255,0.74)',
        dots: 'rgba(255,255,255,0.88)',
        topButton: 'rgba(0,0,0,0.24)',
        roundButton: 'rgba(255,255,255,0.16)',
        onFilled: INK,
        background: '#1F1D2B',
      }
    : {
        text: INK,
        dim: 'rgba(21,21,26,0.60)',
        dots: 'rgba(21,21,26,0.55)',
        topButton: 'rgba(255,255,255,0.55)',
        roundButton: 'rgba(112,124,158,0.18)',
        onFilled: INK,
        background: '#F1E8F7',
      };

export type CallColors = ReturnType<typeof callColors>;
