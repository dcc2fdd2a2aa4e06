import { FRAME, INK } from '../../../assets/draw/colours.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { at, lin, line, path, rad } from '../../../assets/draw/svg.ts';
import { plaque } from '../../../assets/draw/ui/hall.ts';
import { art, drawEach, drawing, icon } from '../../../assets/package.ts';
import type { JackpotLabel, Medal } from './indications.ts';

const emblems: Readonly<Record<Medal | 'GameCrazeLogo', string>> = {
  GameCrazeLogo: 'glowing-star',
  GameCrazeLogoPRAS: 'shooting-star',
  SKUcrazeLogo: 'wrapped-gift',
  GlimHeroesLogo: 'shield',
  SocialLiftLogo: 'elevator',
  QuestLogo: 'scroll',
  PrizeCrazeLogo: 'party-popper',
  MapCrazeLogo: 'world-map',
  LavaLogo: 'volcano',
  MegaPods: 'balloon',
  FestivalChase: 'circus-tent',
  AceLoot: 'spade-suit',
  MountainChase: 'snow-capped-mountain',
  Tournament: 'trophy',
  MultiMarx: 'abacus',
  GoldLoot: 'money-bag',
  goldLoot: 'coin',
  CardLoot: 'flower-playing-cards',
  CaptainGlimstar: 'anchor',
  kingsChase: 'crown',
  mysteryLoot: 'crystal-ball',
  glimFair: 'ferris-wheel',
  columbusLoot: 'compass',
  superChase: 'chequered-flag',
  blackLoot: 'shopping-bags',
  AceGlimCard: 'heart-suit',
  AceGlimCardRight: 'diamond-suit',
  BakerySpecialIngredient: 'cupcake',
  BetBoosterIndication: 'high-voltage',
  BetIndexIndicator: 'rocket',
  SideBetIndication: 'game-die',
  TrophiesIndication: 'sports-medal',
  GlimClubPowerJackpotIndication: 'gem-stone',
  GlimClubSpecialIndication: 'sparkles',
  GlimClubExclusiveGameIndication: 'key',
  DevMode: 'wrench',
};

const medal = (emblem: string) =>
  path(oval(24, 24, 24), { fill: INK }) +
  path(oval(24, 24, 20.5), { fill: rad(['#fffaf0', '#d8b8ff']) }) +
  line(oval(24, 24, 20.5), lin(FRAME.slice(0, 3)), 3.5) +
  at(7, 7, 34 / 256, noto(emblem));

const plaques: Readonly<Record<JackpotLabel, readonly string[]>> = {
  SuperJackpot: ['#c4103c', '#7a0430', '#54021f'],
  LinkedJackpotIndication: ['#3a3060', '#1c1438', '#0e0a20'],
  CashLink: ['#18962c', '#0a5a1e', '#063c14'],
  TrillionaireLink: ['#0c8ca0', '#075068', '#04344c'],
  WyxSocialJackpot: ['#d0289c', '#800c68', '#560648'],
  RoyalCommunalJackpot: ['#1c5cdc', '#0b3290', '#082064'],
  DynamicJackpot: ['#7a28dc', '#40108c', '#2a0864'],
};

const clubEdge = box(4, 4, 52, 52, 19);

export default art('MachineBadges', {
  pictures: {
    ...drawEach(emblems, '', (emblem) => drawing(48, 48, () => medal(emblem))),
    ...drawEach(plaques, '', (tones) => drawing(64, 42, () => plaque(64, 42, tones), { slice: [26, 0, 26, 0] })),
    chain: icon('link', 32),
    download: icon('inbox-tray', 40),
    ring: drawing(64, 64, () => line(oval(32, 32, 26), INK, 12) + line(oval(32, 32, 26), lin(['#b9f95a', '#3ec42a']), 7)),
    'club-frame': drawing(60, 60, () => line(clubEdge, INK, 10) + line(clubEdge, lin(['#ffffff', '#9cc8ff', '#e8d8ff']), 6), {
      slice: [26, 26, 26, 26],
    }),
  },
});
