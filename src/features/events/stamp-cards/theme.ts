import type { Theme } from '../../../framework/look/theme.ts';

/** The counter of a post office: green baize, brass and red wax. */
export const counter: Theme = { light: '#28a884', dark: '#0c3c48', accent: '#d82c3c', glow: '#fff2b8', arena: 'window' };
/** At the jeweller's it is blue velvet. */
export const velvet: Theme = { light: '#4a7cf0', dark: '#1c1468', accent: '#c82ca0', glow: '#c8f4ff', arena: 'window' };
