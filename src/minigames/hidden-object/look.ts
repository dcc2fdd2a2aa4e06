import type { Theme } from '../../framework/look/theme.ts';
import { things } from './study.ts';

/** Lamplight on old wood, and the night outside. */
export const study: Theme = { light: '#2c7a84', dark: '#10283c', accent: '#d8344c', glow: '#ffd890' };

/** Slots for what is looked for now. */
export const ITEMS_TO_FOUND_VOLUME = 6;

/** The picture of a thing, by the server's id. */
export const pictureOf = (id: string): string => `HO/MainScreen/thing-${things[Number(id)] ?? things[0]!}`;
/** The key of its name. */
export const nameOf = (id: string): string => `hiddenObject_thing_${things[Number(id)] ?? things[0]!}`;
