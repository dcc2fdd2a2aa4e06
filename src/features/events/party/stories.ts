import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { hours, minutes } from '../../../stand-in/time.ts';
import { skuOf } from '../../../store/rewards/api.ts';
import { activeTab, openArena, type PartyTab } from './arena/arena.ts';
import { skipTutorials } from './arena/tutorial.ts';
import { getInfo } from './party.ts';
import { ErrorPopup, ExpirationPopup } from './popups/messages.ts';
import { offerAllPods, ReceiveNoSlot } from './popups/offers.ts';
import { offerPass } from './popups/pass-offer.ts';
import { PassRewardsPopup } from './popups/rewards.ts';
import { givePod, partyMachines, partyOf, partyRules } from './stand-in.ts';

const machine = partyMachines[3]!;

async function opens(host: Host, tab?: PartyTab): Promise<void> {
  await skipTutorials(host);
  await openArena(host, 'lobby', tab);
}

/** One pod is ready, one runs, one waits, and one slot is free. */
function busy(player: Player): void {
  const [ready, running] = [givePod(player, 'GOLD'), givePod(player, 'PINK')];
  givePod(player, 'BLUE');
  Object.assign(ready, { status: 'READY_TO_COLLECT' });
  Object.assign(running, { status: 'IN_PROGRESS', endsAt: clock.now() + minutes(83) });
  partyRules.addPoints(player, 75);
  partyOf(player).isBetRaised = true;
}
const full = (player: Player) => {
  for (const type of ['BLUE', 'PINK', 'GOLD', 'BLUE'] as const) givePod(player, type);
};

export default stories(
  { opens: (host) => opens(host), isAlone: true, sees: 'hintTxt', closes: ['closeBtn'] },
  {
    begun: {},
    busy,
    opened: { given: busy, taps: ['//collectBtn'], sees: 'takeBtn', closes: ['takeBtn', 'closeBtn'] },
    pass: { given: (player) => partyRules.addPoints(player, 130), opens: (host) => opens(host, 'Pass'), sees: 'premiumBtn' },
    passBought: {
      given(player) {
        partyRules.buy(player, 'PAID');
        partyRules.addPoints(player, 180);
      },
      opens: (host) => opens(host, 'Pass'),
      sees: 'premiumBtn',
    },
    passOffer: { opens: (host) => offerPass(host, 'MEGA_PASS_OFFER'), sees: 'priceTxt' },
    claim: {
      given: (player) => partyRules.addPoints(player, 170),
      opens: (host) => offerPass(host, 'MEGA_POD_CLAIM_WHAT_YOURS_PASS'),
      sees: 'priceTxt',
    },
    prize: {
      opens: (host) =>
        host.show(PassRewardsPopup, { rewards: [skuOf(SkuId.COINS, 250_000), skuOf(SkuId.GEMS, 20)], release() {}, assetId: '' }),
      sees: 'takeBtn',
      closes: ['takeBtn'],
    },
    slotsFull: {
      given: full,
      opens() {},
      happens: (player) => void grant(player, [item(SkuId.MEGA_POD, { type: 'ULTRA' })]),
      sees: 'switchBtn',
      closes: ['switchBtn'],
    },
    noRoom: {
      given: busy,
      async opens(host) {
        const [swappable, arrived] = (await getInfo(host))!.chests;
        await host.show(ReceiveNoSlot, { arrived: arrived!, swappable: swappable! });
      },
      sees: 'declineBtn',
      closes: ['declineBtn'],
    },
    seasonEnd: {
      given(player) {
        busy(player);
        Object.assign(partyOf(player).season, { endsAt: clock.now() + hours(6) });
      },
      opens: (host) => offerAllPods(host),
      sees: 'priceTxt',
      closes: ['cancelBtn'],
    },
    over: { opens: (host) => host.show(ExpirationPopup, { isChestsAvailable: true }), sees: 'expiredChests', closes: [] }, // by itself
    problem: { opens: (host) => host.show(ErrorPopup, 'COLLECT_FAILED'), sees: 'okBtn', closes: ['okBtn'] },

    button: { machine, opens() {}, sees: 'partyBtn', isInRoom: true, closes: [] },
    panel: { machine, given: busy, opens() {}, taps: ['partyBtn'], sees: 'panelSlots', closes: ['slideBtn'] },
    panelPass: {
      machine,
      given: busy,
      opens: (host) => void (host.get(activeTab).value = 'Pass'),
      taps: ['partyBtn'],
      sees: 'panelPassTable',
      closes: ['slideBtn'],
    },
    notHere: { machine: 585, opens() {}, taps: ['partyBtn'], sees: 'tooltipText', closes: [] },
  },
);
