import { event, topic } from '../../../runtime/bus.ts';

/** The player's levels as a road, with milestones whose rewards are collected there. */
export const LevelMap = topic('GB.LevelMap', { open: event('OpenLevelMap') });
