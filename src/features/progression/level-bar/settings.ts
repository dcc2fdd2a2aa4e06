import { flag } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';

export const LevelBarSettings = saved({ isEntranceAnimationShown: flag });
