import { feature } from '../../framework/feature.ts';
import { chooseGame } from './choose-game/choose-game.ts';
import { farewellGifts } from './gifts/gifts.ts';
import { collectsChipsFor } from './machine.ts';
import { tableRewards } from './rewards.ts';

export const casinoBonusBL = feature({ always: [chooseGame, ...farewellGifts, ...tableRewards], game: [collectsChipsFor('ROULETTE')] });
export const sicBoWrapper = feature({ game: [collectsChipsFor('SIC_BO')] });
