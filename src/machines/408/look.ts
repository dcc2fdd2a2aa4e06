import { winningWild } from '../../machine/kit/wilds.look.ts';
import type { Look } from '../../machine/look/parts.ts';

export const look: Look = (theme) => ({ scenes: winningWild(theme) });
