import type { Theme } from '../../../framework/look/theme.ts';

export const factory: Theme = { light: '#2cb8a0', dark: '#0c3c54', accent: '#f07a2c', glow: '#fff4b8' };
