/** The rules of all rounds that machines may play within their own spins. */
import type { BonusRules } from '../games.server.ts';
import { cave, pond } from './chains/stand-in.ts';
import { harbour, haunted, meadow } from './picks/stand-in.ts';

export const roundRules: readonly BonusRules<any>[] = [cave, harbour, haunted, meadow, pond];
