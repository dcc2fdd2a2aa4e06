import { SkuId } from '../../../runtime/server/kinds.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { charge, grant, item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { promotionsOf } from './stand-in.ts';

const saved = (player: Player) =>
  grant(
    player,
    [SkuId.FUN_POINTS, SkuId.STAR_COINS, SkuId.PET_POINTS, SkuId.PUZZLE_COINS, SkuId.GLIM_VEVU_COINS].map((coin) => item(coin, 900)),
  );

export default stories(
  { given: saved, taps: ['inGameStoreBtn'] },
  {
    funPoints: { machine: 12, taps: ['inGameStoreBtn', 'btn_funTime_FP'], sees: 'okBtn', closes: ['okBtn', 'backBtn'] },
    starPoints: {
      machine: 297,
      given: (player) => (promotionsOf(player).GAME_CRAZE = Date.now() + 1e9),
      sees: 'btn_GCTime',
      closes: ['backBtn'],
    },
    pets: { machine: 466, sees: 'boxBtn', closes: ['closeBtn'] },
    puzzle: {
      machine: 536,
      taps: ['inGameStoreBtn', 'boxBtn', 'confirmBtn', 'leaveOfferBtn'],
      sees: 'cardSetTxt',
      closes: ['continueBtn', 'closeBtn'],
    },
    heroes: {
      machine: 643,
      given(player) {
        saved(player);
        switchFor(player, { glimHeroes: false }); // they would bring a door of their own
      },
      sees: 'boxBtn',
      closes: ['closeBtn'],
    },
    /** The player has nothing to buy with, and the machine keeps its door locked. */
    locked: { machine: 526, given: (player) => charge(player, SkuId.PUZZLE_COINS, 900), sees: 'tooltipBg' },
  },
);
