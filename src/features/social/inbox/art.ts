import { noto } from '../../../../assets/draw/noto.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, path, turn, type Svg } from '../../../../assets/draw/svg.ts';
import { coin } from '../../../../assets/draw/treasure.ts';
import { art, type Drawing, icon, symbolDrawing } from '../../../../assets/package.ts';

/** Of a letterbox: its front and its side, from light to dark. */
type Paint = readonly [front: string[], side: string[]];
const red: Paint = [
  ['#ff9c8c', '#f2344a', '#a00a34'],
  ['#c81e3c', '#8a0a2c', '#50041c'],
];
const violet: Paint = [
  ['#d8a8ff', '#8a3cf0', '#42108c'],
  ['#6424c0', '#3c0c84', '#1c0448'],
];

/** An open letterbox on its post, with letters and a gift that want to get out. */
const letterbox = ([front, side] = red): Svg =>
  solid([{ d: box(112, 168, 30, 84, 6), c: ['#c08a52', '#8a5424', '#4a2408'] }]) +
  at(60, 14, 0.4, turn(-18, 128, 128, noto('love-letter'))) +
  at(128, 2, 0.46, turn(14, 128, 128, noto('wrapped-gift'))) +
  at(12, 34, 0.3, turn(-34, 128, 128, noto('envelope'))) +
  solid([
    { d: 'M44 186V128A44 44 0 0 1 88 84H184A40 40 0 0 1 224 124V186z', c: front },
    { d: 'M44 186V130A42 42 0 0 1 128 130V186z', c: side },
    { d: 'M192 112V58H224V80H206V112z', c: ['#fff08a', '#ffbe1c', '#c86a02'] },
  ]) +
  path('M58 174V132A28 28 0 0 1 114 132V174z', { fill: '#2a0418', opacity: 0.8 }) +
  path('M146 104H180', { stroke: '#fff', 'stroke-width': 8, 'stroke-linecap': 'round', opacity: 0.5 });

/** Two things in one picture. */
const marked = (main: string, mark: string, size = 96): Drawing => symbolDrawing(size, () => noto(main) + at(128, 126, 0.5, noto(mark)));
const withCoin = (main: string): Drawing => symbolDrawing(96, () => noto(main) + coin(186, 186, 54));
export default [
  art('InboxIcon', { pictures: { logo: symbolDrawing(96, () => letterbox()), prasLogo: symbolDrawing(96, () => letterbox(violet)) } }),
  art('PlayersProfile/Popup/Inbox', {
    pictures: {
      letterbox: symbolDrawing(270, () => letterbox()),
      coins: withCoin('wrapped-gift'),
      mystery: marked('crystal-ball', 'red-question-mark'),
      cards: marked('joker', 'red-heart'),
      card: marked('credit-card', 'red-heart'),
      house: icon('owl', 96),
      rewards: icon('trophy', 96),
      cashback: withCoin('money-with-wings'),
      friends: icon('people-holding-hands', 110),
      promotion: icon('party-popper', 84),
      bonusCraze: icon('slot-machine', 84),
      league: icon('trophy', 84),
      snakes: icon('snake', 84),
      didorovo: icon('crystal-ball', 84),
      didorovoHeat: marked('crystal-ball', 'fire', 84),
      didorovoLevelRushRally1: marked('crystal-ball', '3rd-place-medal', 84),
      didorovoLevelRushRally2: marked('crystal-ball', '2nd-place-medal', 84),
      didorovoLevelRushRally3: marked('crystal-ball', '1st-place-medal', 84),
      stampMultiHitBooster: icon('rosette', 84),
      luckySpin: icon('ferris-wheel', 84),
      fireLuckySpin: marked('ferris-wheel', 'fire', 84),
      nessa: icon('owl', 84),
      cashbackClub: marked('money-bag', 'crown', 84),
      cashbackVip: marked('money-bag', 'gem-stone', 84),
      vipCashback: marked('money-with-wings', 'crown', 84),
      paybackBasic: icon('money-with-wings', 84),
      paybackDeluxe: marked('money-with-wings', 'star', 84),
      paybackPlus: marked('money-with-wings', 'glowing-star', 84),
      levelBar: icon('glowing-star', 84),
      lavaQuest: icon('volcano', 84),
      megaPass: icon('admission-tickets', 84),
      quest: icon('compass', 84),
      xHunt: icon('bullseye', 84),
      auctions: icon('hammer', 84),
      externalMinigame: icon('joystick', 84),
      fire: icon('fire', 40),
    },
  }),
];
