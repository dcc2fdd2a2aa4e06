import { feature } from '../../framework/feature.ts';
import { chooseGame } from './choose-game/choose-game.ts';
import { collectsChipsFor } from './machine.ts';

export const casinoBonusBL = feature({ always: [chooseGame], game: [collectsChipsFor('ROULETTE')] });
export const sicBoWrapper = feature({ game: [collectsChipsFor('SIC_BO')] });
