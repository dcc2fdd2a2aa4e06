import { text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';

/** The last rush that has introduced itself. */
export const LevelRushSettings = saved({ LastSeenLevelRush: text });
