/** The heroes whose games are here: how they look, and how strong they are. */
export { resolveIndicationForHero } from './hero.ts';
