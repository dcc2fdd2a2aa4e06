/** Some prizes of the press are a pack for each day: the server tells when one begins, and when its pack is there. */

import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { Screen } from '../../../framework/screen/screen.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { closes, fetchAssets, holder, label } from '../../../framework/views/view.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { words } from '../../../runtime/words.ts';
import { collectRewards } from '../../../store/rewards/api.ts';
import { rewardsOf, userBonuses } from '../../../store/user-bonuses/api.ts';
import { NewSubscription } from './server.ts';

const log = logger('DailyPackSubscription', Category.FEATURE);

interface DailyPack {
  readonly bonusId: string;
  /** The dynamic asset with its own picture, where the operators have made one. */
  readonly configId: string;
}
/** The one that has begun last. */
const dailyPack = perSession((): { now?: DailyPack } => ({}));

const DailyPackPopup = popup(
  'DAILY_PACK/sceneDailyPack@.object',
  {
    line: label('dailyPackTxt'),
    icon: holder('dailyPackHolder'),
    collect: closes('collectBtn', 'COLLECT'),
    close: closes('closeBtn', 'LATER'),
  },
  async (view, { configId }: DailyPack, host) => {
    view.line.text = words(host, 'factory_dailyPack');
    if (configId) await bindImage(host, { assetId: configId, assetName: 'icon' }, view.icon);
  },
);

async function loadAssets(host: Host): Promise<void> {
  try {
    if (!(await fetchAssets(host, 'DAILY_PACK'))) throw new Error('The package DAILY_PACK has not come.');
  } catch (error) {
    if (!host.ended) log.error('Something goes wrong with Win assets loading ', error);
  }
}

async function showDailyPack(host: Host, pack: DailyPack): Promise<void> {
  if ((await host.show(DailyPackPopup, pack)) !== 'COLLECT') return;
  const collect = async (me: Host) => rewardsOf(await me.get(userBonuses).collect(pack.bonusId, 'ALBUM_FACTORY'));
  await collectRewards(host, host.get(Screen).flights, collect, {});
}

/** A pack that is left for later waits with the player's other bonuses. */
export function dailyPackSubscription(host: Host): void {
  const held = host.get(dailyPack);
  host.on(NewSubscription, async ({ featureName, bonusId, configId }) => {
    if (featureName !== 'ALBUM_FACTORY') return;
    log.info('Received new daily pack subscription');
    held.now = { bonusId, configId };
    await loadAssets(host);
    await interrupt(host, { rank: 'reward', in: ['LOBBY', 'GAME'] }, (me) => showDailyPack(me, { bonusId, configId }));
  });
}
