import { defined } from '../../../runtime/defined.ts';
import type { Ask } from '../../../runtime/host.ts';
import { maybe, num } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';

const usual = {
  /** Spins between two invitations. */
  activationSpinsCooldown: 3,
  /** Invitations in one session. */
  activationMaxCount: 1000,
  arenaAutocloseSec: 2,
  amountOfSpinsToFirstActivation: 3,
  /** Who has been invited so often by itself is not any more. */
  disableForceJoinMaxCount: 10,
  /** From 0 to 1: whoever is so near to the next stone is shown what they would leave behind. */
  missionProgressThreshold: 0.6,
  minimumTileIndexForProgressOffer: 4,
};
type LavaSettings = Readonly<typeof usual>;
const keys = Object.keys(usual) as (keyof LavaSettings)[];
const fields = Object.fromEntries(keys.map((key) => [key, maybe(num)]));
const read = gameSettings('LAVA_QUEST', { lavaQuest: maybe(fields) });

/** What the operators have set, and the usual value for all else. */
export const lavaSettings: Ask<void, LavaSettings> = {
  async ask(host) {
    const own = (await host.ask(read))?.lavaQuest ?? {};
    return { ...usual, ...defined(own) };
  },
};
