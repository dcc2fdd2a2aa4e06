import { SkuId } from '../runtime/server/kinds.ts';
import { grant, item } from '../stand-in/inventory.ts';
import { stories } from '../stand-in/story.ts';
import { BonusGames } from './api.ts';
import { holdBonusGame } from './games.server.ts';
import { presentsInOrder } from './games/presents/stand-in.ts';
import { BonusEndPopup, BonusNoWinEndPopup } from './popups/popups.ts';

const inRound = { machine: 469, forces: ['pickRoundInOrder'] };
const intoRound = ['spinBtn', 'btn_start'];
const type = 'OstrevanMilestone_mfe';

export default stories(
  {},
  {
    'pick round, before it': { ...inRound, taps: ['spinBtn'], sees: 'btn_start' },
    'pick round': { ...inRound, taps: [...intoRound, 'item_7', 'item_4'], sees: 'item_0' },
    'pick round, the best prize': { ...inRound, taps: [...intoRound, 'item_8'], sees: 'prize' },
    'pick round, the end': { ...inRound, taps: [...intoRound, 'item_8', 'item_9'], sees: 'btn_backToGame' },
    'won by a spin': { machine: 454, forces: ['bonusGame'], taps: ['spinBtn', 'item_3'], sees: 'txt_totalWin' },
    'a reward, where the player left it': {
      given: (player) => holdBonusGame(player, { type, bet: 5000, game: { ...presentsInOrder(), opened: [6] } }),
      opens: (host) => host.publish(BonusGames.start, { type, guid: '', skinId: 0, launchMode: 'MFE_BONUS' }),
      taps: ['item_7'],
      sees: 'txt_totalWin',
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
