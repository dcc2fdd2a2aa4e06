import { TextNode } from '../../engine/text/text-node.ts';
import { popup } from '../../framework/popups/popup.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { showErrorPopup } from '../../framework/toolkit/popups.ts';
import { bindImage } from '../../framework/views/dynamic-art.ts';
import { sceneView, holder, button, IRemoteAssetsHandler, label, states } from '../../framework/views/view.ts';
import { newId } from '../../runtime/base/bytes.ts';
import { clock } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { Of } from '../../runtime/record.ts';
import { logEvent, safe, Unreachable } from '../../runtime/server.ts';
import { after } from '../../runtime/signal.ts';
import { wait } from '../../runtime/steps.ts';
import { wallet } from '../../runtime/wallet.ts';
import { collectRewards, rewardCaption, rewardDescription, showReward, showRewards, type Sku } from '../../store/rewards/api.ts';
import { bonusGameRequest, BonusGameServer } from '../api.ts';
import { rotate } from '../machine-kit/rotation.ts';
import { externalGameName, LighthouseGame, prizeCount } from './server.ts';

const log = logger(externalGameName, Category.FEATURE);
const folder = externalGameName;
type Game = Of<typeof LighthouseGame>;
interface Reward {
  readonly skuModels: readonly Sku[];
}

/** All that a prize consists of. A picture tells what the first of it is, so that needs its amount only. */
const getText = (host: Host, { skuModels }: Reward): string =>
  skuModels.map((sku, i) => (i === 0 ? rewardCaption(host, sku) : rewardDescription(host, sku))).join(' + ');

const longestTurnMs = 12_000;

interface Playing {
  readonly gameId: string;
  readonly game: Game;
  /** Lets the server choose a prize, and pay it. */
  readonly play: () => Promise<Game>;
}
/** Prizes lie round a lighthouse. The player starts its light, and stops it. Answers what it has found. */
const MainScreen = popup(
  `${folder}/MainScene/scene${externalGameName}MainScreen@.object`,
  {
    prizes: holder('prizes'),
    light: states('light', 'rest', 'turns', 'found'),
    countdown: states('countdown', 'run', 'default'),
    spin: button('btn_spin'),
    stop: button('btn_stop'),
  },
  async (view, { gameId, game, play }: Playing, host) => {
    view.stop.enabled = false;
    const isStarted = host.next(view.spin.tapped); // also by somebody who doesn't wait for the pictures
    await Promise.all(
      game.rewards.slice(0, prizeCount).map(async (reward, i) => {
        const [first] = reward.skuModels;
        const icon = view.prizes.find(`icon_${i}`)!;
        const hasOwnPicture = reward.imageUrl !== '' && (await bindImage(host, reward.imageUrl, icon));
        if (first && !hasOwnPicture) await showReward(host, { icon }, first);
        view.prizes.findAs(TextNode, `caption_${i}`)!.text = getText(host, reward);
      }),
    );
    await isStarted;
    view.spin.enabled = false;
    const { won: told, rewards } = await host.wait(play());
    const won = Math.max(0, told); // something has been won now, and the first prize may be told without its 0

    const isCounted = host.next(view.countdown.raised('countdownEnd'));
    view.countdown.state = 'run';
    await isCounted;
    view.light.state = 'turns';
    view.stop.enabled = true;
    const since = clock.now();
    await host.choice({ stop: view.stop.tapped, tired: after(longestTurnMs) });
    view.stop.enabled = false;
    logEvent(host, 'EXTERNAL_MINIGAME_STOP', { game_id: gameId || 'null', value: String(clock.now() - since) });

    view.light.state = 'rest';
    const to = { sectors: prizeCount, to: won, isNeedle: true, turns: 1, ms: 2200, tick: `${folder}/MainScene/tick` };
    await host.animate(rotate(view.light, undefined, to), () => void (view.light.state = 'found'), wait(900));
    return rewards[won]!;
  },
  { showing: 'empty' },
);

const Item = sceneView(`${folder}/Reward/sceneItem.object`, { icon: holder('icon') });

/** What the light has found flies to the player. */
const RewardScreen = popup(
  `${folder}/Reward/scene${externalGameName}Reward@.object`,
  { rewards: holder('rewards'), text: label('txt_reward'), collect: button('btn_collect') },
  async (view, reward: Reward, host) => {
    view.text.text = getText(host, reward);
    await showRewards(host, view.rewards, reward.skuModels, { tile: Item });
    await host.next(view.collect.tapped);
    view.collect.enabled = false;
    await collectRewards(host, view.rewards, async () => reward.skuModels);
    return true;
  },
);
RewardScreen.example = { skuModels: [] };

async function loadAssets(host: Host): Promise<boolean> {
  const assets = host.get(IRemoteAssetsHandler);
  const have = await host.wait(Promise.all(['MainScene', 'Reward'].map((part) => assets.request(`${folder}/${part}`))));
  return have.every(Boolean);
}

async function play(host: Host, gameId: string): Promise<boolean> {
  // Nobody has asked for it: nothing is covered meanwhile.
  if (!(await loadAssets(host))) {
    log.error('Assets was not loaded');
    return false;
  }
  const request = bonusGameRequest(host, gameId, LighthouseGame, LighthouseGame);
  const game = await host.attempt(request.startMiniGameRequest()); // another device may have played it meanwhile
  if (!game) return false;
  let release = () => {};
  const choose = async () => {
    // The server pays at once, and the player sees the coins when they arrive.
    release = host.own(host.get(wallet).hold());
    // After a lost answer only the preview tells whether the choice has counted.
    const played = (await request.miniGameActionRequest(0)) ?? (await request.startMiniGameRequest());
    if (!played || played.won < 0) throw new Unreachable('The light of the lighthouse was not answered');
    return played;
  };
  // Whoever left after the choice finds their prize.
  const reward =
    game.won >= 0
      ? game.rewards[game.won]
      : await host.show(MainScreen.with({ showing: 'empty', back: false }), { gameId, game, play: choose });
  release();
  if (!reward) return false;
  await host.show(RewardScreen.with({ back: false }), reward);
  await host.attempt(host.ask(safe(BonusGameServer.finish), { gameId, guid: newId() })); // the player has their prize
  return true;
}

/** Waits for a quiet moment in the lobby. */
export async function playLighthouse(host: Host, gameId: string): Promise<boolean> {
  const played = await interrupt(host, { rank: 'reward' }, async (me) => {
    try {
      return await play(me, gameId);
    } catch (error) {
      if (me.ended) throw error;
      await showErrorPopup(me, { err: error });
      return false;
    }
  });
  return played ?? false;
}
