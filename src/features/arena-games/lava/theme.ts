import type { Theme } from '../../../framework/look/theme.ts';

/** Black rock over a glowing sea. */
export const embers: Theme = { light: '#d8401c', dark: '#3c0a24', accent: '#1ca0b8', glow: '#ffd860' };
export const logo = 'LavaQuest/FeatureWidget/llama';
