import { full, type Look, looks, type SourceNode, sprite } from '../../../engine/scenes/source.ts';
import { classes } from './theme.ts';

const crests = classes.map(
  (name, level) => [name, sprite(`ClubV2/BadgeAnimations/crest-${level}`, { size: full, stretch: 'fit' })] as const,
);

/** The emblem of a class, which is its state. */
export const crest = (look: Look): SourceNode => looks(look, Object.fromEntries(crests));
