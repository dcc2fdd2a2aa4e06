import type { Host } from '../runtime/host.ts';
import { SkuId } from '../runtime/server/kinds.ts';
import { amountOf, charge, grant, item } from '../stand-in/inventory.ts';
import type { Player } from '../stand-in/player.ts';
import { stories } from '../stand-in/story.ts';
import { BonusGames } from './api.ts';
import { holdBonusGame } from './games.stand-in.ts';
import { presentsInOrder } from './games/presents/stand-in.ts';
import { BonusEndPopup, BonusNoWinEndPopup } from './popups/popups.ts';

const inRound = { machine: 469, forces: ['pickRoundInOrder'] };
const intoRound = ['spinBtn', 'btn_start'];
const type = 'WrappedPresents_mfe';
/** The next stage has the third cocktail. */
const almostFound = () => ({ winner: 1, order: [1, 0, 1, 4, 1, 0, 0, 2, 2, 2, 3, 3, 3, 4, 4], opened: [7, 3, 11, 0] });

const booster = 'HarbourBoosterEpisodes2_mfe';
const openBooster = (player: Player) => void holdBonusGame(player, { type: booster, bet: 0, game: { roundId: 1, isOver: false } });
const playsBooster = (host: Host) => host.publish(BonusGames.start, { type: booster, guid: '', skinId: 0, launchMode: 'MFE_BONUS' });

export default stories(
  {},
  {
    'pick round, before it': { ...inRound, taps: ['spinBtn'], sees: 'btn_start' },
    'pick round': { ...inRound, taps: [...intoRound, 'item_7', 'item_4'], sees: 'item_0' },
    'pick round, the best prize': { ...inRound, taps: [...intoRound, 'item_8'], sees: 'prize' },
    'pick round, the end': { ...inRound, taps: [...intoRound, 'item_8', 'item_9'], sees: 'btn_backToGame' },
    'won by a spin': { machine: 454, forces: ['bonusGame'], taps: ['spinBtn', 'item_3'], sees: 'item_0' },
    'won by a spin, back in the machine': {
      given: (player) => holdBonusGame(player, { type: 'OstrevanMilestone', machine: 454, bet: 5000, game: almostFound() }),
      machine: 454,
      taps: ['item_13', 'btn_close'],
    },
    booster: {
      given: (player) => holdBonusGame(player, { type: booster, bet: 0 }),
      opens: playsBooster,
      sees: 'btn_intro',
      mustBePlayed: true,
    },
    'booster, the choice': { given: openBooster, opens: playsBooster, sees: 'btn_play', mustBePlayed: true },
    'booster, giving it up': { given: openBooster, opens: playsBooster, taps: ['btn_back'], sees: 'btn_no', mustBePlayed: true },
    'booster, too few gems': {
      given(player) {
        openBooster(player);
        charge(player, SkuId.GEMS, amountOf(player, SkuId.GEMS));
      },
      opens: playsBooster,
      taps: ['btn_store'],
      sees: 'btn_noCoinsBack',
      mustBePlayed: true,
    },
    'a reward, where the player left it': {
      given: (player) => holdBonusGame(player, { type, bet: 5000, game: { ...presentsInOrder(), opened: [6] } }),
      opens: (host) => host.publish(BonusGames.start, { type, guid: '', skinId: 0, launchMode: 'MFE_BONUS' }),
      taps: ['item_7'],
      sees: 'txt_totalWin',
      mustBePlayed: true,
    },
    'a reward, its help': {
      given: (player) => void holdBonusGame(player, { type, bet: 5000 }),
      opens: (host) => host.publish(BonusGames.start, { type, guid: '', skinId: 0, launchMode: 'MFE_BONUS' }),
      taps: ['btn_info'],
      sees: 'txt_help',
      closes: ['btn_close'],
    },
    'end popup': { opens: (host) => host.show(BonusEndPopup, { totalWin: '125,000', soundBgName: 'sound_bg' }), sees: 'btn_close' },
    'end popup without a win': { opens: (host) => host.show(BonusNoWinEndPopup, {}), sees: 'btn_close' },
    'a type that nobody plays': {
      given: (player) => grant(player, [item(SkuId.MFE_BONUS_GAME, { gameType: 'Unknown' })]),
      opens: (host) => host.publish(BonusGames.start, { type: 'Unknown', guid: '', skinId: 0, launchMode: 'MFE_BONUS' }),
      sees: 'bodyTxt',
      warns: /Nobody plays the bonus game/,
    },
  },
);
