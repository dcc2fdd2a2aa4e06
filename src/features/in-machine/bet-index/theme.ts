import { themes } from '../../../framework/look/theme.ts';

export const theme = { ...themes.night, accent: '#18a8f0', glow: '#a8e4ff' };
