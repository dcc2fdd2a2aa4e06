import type { Theme } from '../../../framework/look/theme.ts';

export const stageTheme: Theme = { light: '#7a4cf0', dark: '#180a4c', accent: '#f03c9c', glow: '#b8fff4' };
