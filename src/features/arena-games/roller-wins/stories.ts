import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { openArena } from './arena.ts';
import { bestRewards } from './model.ts';
import { DicePopup, PurchasePopup, TimesUpPopup } from './popups.ts';
import { buyThrow, getPaymentPage } from './purchase.ts';
import { boardOf } from './stand-in.ts';
import { storage } from './storage.ts';
import { tilesCount } from './theme.ts';

const laidOut =
  (filled: number, isPurchased = false) =>
  (player: Player) =>
    Object.assign(boardOf(player)!, { filled, isPurchased });

async function offer(host: Host): Promise<void> {
  const info = host.get(storage).model;
  const option = (await getPaymentPage(host, info))!.firstOption;
  const buy = (me: Host) => buyThrow(me, option);
  await host.show(PurchasePopup, { rewards: bestRewards(info), isLastChance: false, option, buy });
}

export default stories(
  { opens: (host) => openArena(host), isAlone: true, sees: 'tileTxt', closes: ['closeBtn'] },
  {
    filling: { given: laidOut(7.4), warns: /Payment pages array is empty/ }, // nothing is for sale yet
    full: { given: laidOut(tilesCount), closes: ['closeBtn', 'closeBtn'] },
    bought: laidOut(tilesCount, true),
    thrown: { given: laidOut(tilesCount, true), taps: ['rollBtn'], sees: 'okBtn', mustBePlayed: true },
    dice: { opens: (host) => host.show(DicePopup, DicePopup.example!), sees: 'leftTxt', mustBePlayed: true },
    offer: { given: laidOut(tilesCount), opens: offer, sees: 'mainRewardTxt' },
    over: { opens: (host) => host.show(TimesUpPopup), sees: 'okBtn', closes: ['okBtn'] },
  },
);
