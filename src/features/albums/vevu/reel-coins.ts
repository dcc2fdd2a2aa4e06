import { Pictures } from '../../../framework/views/pictures.ts';
import { symbolMarks } from '../../../machine/icon-watermarks/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { BetActivity } from '../../../store/bets/api.ts';
import { antebetKey, heroCoin } from '../../events/heroes/kit/api.ts';
import { antebetState } from '../../in-machine/antebet/api.ts';
import { vevuFakeReelsProbability, vevuGameSettings } from './settings.ts';

/** Where every spin finds coins, so many of the symbols that run past carry one. */
const most = 0.12;
const size = { width: 54, height: 54 };

/** While the bet is raised, hero coins run past on the reels: the likelier a spin finds some, the more of them. */
export async function coinsOnReels(host: Host): Promise<void> {
  const probabilities = (await host.ask(vevuGameSettings))?.probabilities;
  if (!probabilities) return;
  const picture = await host.attempt(host.get(Pictures).get(heroCoin, host));
  if (!picture) return;
  let isRaised = false;
  const look = async () => void (isRaised = (await antebetState(host, antebetKey)) === 'on');
  host.on(BetActivity.betInfoUpdated, look);
  symbolMarks(
    host,
    'Vevu',
  )((_, cell, { bet, random }) =>
    !cell && isRaised && random.chance(most * vevuFakeReelsProbability(probabilities, bet)) ? { picture, at: 'top left', size } : undefined,
  );
  await look();
}
