import { range, rangeWithout, sum } from '../../../runtime/numbers.ts';
import { typesIn } from '../../games.stand-in.ts';
import { playsRound } from '../round.stand-in.ts';
import { lives } from './battle.ts';
import entries from './bonus-games.ts';
import { byChance, MONSTERS_POGRESSIVE_SIZES, startShow } from './monsters.ts';

const typesWith = typesIn(entries);

// --- panda against tiger ------------------------------------------------------------------------------------------

/** A fairy, who brings the panda a lost heart back; a blow for the panda; one for the tiger. */
const [fairy, panda, tiger] = [0, 1, 2];
const inLanterns = [fairy, fairy, fairy, fairy, panda, panda, panda, panda, tiger, tiger, tiger, tiger];
/** In bets, by what the lantern holds, and for the victory. */
const [blowWin, victory] = [2, 6];
interface Battle {
  readonly board: readonly number[];
  readonly picked: number[];
}
function livesIn({ board, picked }: Battle) {
  let [hero, rival] = [lives, lives];
  for (const item of picked) {
    if (board[item] === panda) rival--;
    if (board[item] === tiger) hero--;
    if (board[item] === fairy) hero = Math.min(lives, hero + 1);
  }
  return { hero, rival };
}
const isDecided = (battle: Battle) => Object.values(livesIn(battle)).includes(0) || battle.picked.length === inLanterns.length;
const coinsOf = ({ board }: Battle, item: number) => (board[item] === panda ? blowWin : 0);
const battleWin = (battle: Battle) => sum(battle.picked.map((item) => coinsOf(battle, item))) + (livesIn(battle).rival === 0 ? victory : 0);

const tellBattle = (battle: Battle, bet: number) => {
  const { hero, rival } = livesIn(battle);
  const { picked, board } = battle;
  return {
    userSelection: picked.at(-1) ?? -1,
    userChoices: picked,
    bonusLevel: 1,
    amount: battleWin(battle) * bet,
    additionalIcons: [rival, hero],
    additionalValues: {
      FAILS: hero,
      KEYS_COUNTER: rival,
      RESTORE_CHOISES: picked,
      RESTORE_ICONS: picked.map((item) => board[item]),
      RESTORE_KEYPOSITION: picked.map((item) => coinsOf(battle, item) * bet),
    },
  };
};
export const battle = playsRound<Battle>({
  types: typesWith('LanternBattle'),
  begin: (random) => ({ board: random.shuffle(inLanterns), picked: [] }),
  choices: ({ picked }) => rangeWithout(inLanterns.length, picked),
  play: ({ picked }, choice) => void picked.push(choice),
  prize: (game) => (isDecided(game) ? { bets: battleWin(game) } : undefined),
  restore: tellBattle,
  click(game, bet) {
    const last = game.picked.at(-1)!;
    return {
      ...tellBattle(game, bet),
      levelAmount: coinsOf(game, last) * bet,
      values: isDecided(game) ? game.board : [game.board[last]!],
      icons: isDecided(game) ? game.board.map((_, item) => coinsOf(game, item) * bet) : [],
    };
  },
});

// --- monsters: two of four perform ----------------------------------------------------------------------------------

const [inTheRing, mostLearnt] = [2, 3];
/** In bets: for each star, and for one who knows it all. */
const [starWin, masterWin] = [2, 12];
interface Circus {
  /** By monster, its stars. */
  readonly progress: number[];
  readonly chosen: number[];
  wasByChance: boolean;
  isOver: boolean;
}
const everybody = range(MONSTERS_POGRESSIVE_SIZES.length);
/** As soon as the ring is full, nobody is in play any more. */
const waiting = ({ chosen }: Circus) => (chosen.length < inTheRing ? everybody.filter((id) => !chosen.includes(id)) : []);
const winOf = ({ progress }: Circus, id: number) =>
  progress[id]! * starWin + (progress[id] === MONSTERS_POGRESSIVE_SIZES[id] ? masterWin : 0);
const tellCircus = (circus: Circus, bet: number) => {
  const monster = (id: number) => ({ id, progress: circus.progress[id] });
  return {
    userSelection: circus.chosen.at(-1) ?? -1,
    bonusMaxLevel: circus.chosen.length,
    levelAmount: circus.wasByChance ? byChance : 0,
    totalWin: circus.isOver ? sum(circus.chosen.map((id) => winOf(circus, id))) * bet : 0,
    bonusItemInfo: {
      restoringItems: waiting(circus).map(monster),
      dimmedItems: everybody.filter((id) => !waiting(circus).includes(id)).map(monster),
      pickedItems: circus.isOver ? circus.chosen.map((id) => ({ ...monster(id), win: winOf(circus, id) * bet })) : [],
    },
  };
};
export const circus = playsRound<Circus>({
  types: typesWith('MonsterRing'),
  begin: (random) => ({
    progress: MONSTERS_POGRESSIVE_SIZES.map((size) => random.next(size - 1)),
    chosen: [],
    wasByChance: false,
    isOver: false,
  }),
  choices: (game) => (game.chosen.length === inTheRing ? [startShow] : [...waiting(game), byChance]),
  play(game, choice, random) {
    if (choice === startShow) return void (game.isOver = true);
    game.wasByChance = choice === byChance;
    const id = game.wasByChance ? random.pick(waiting(game))! : choice;
    game.progress[id] = Math.min(MONSTERS_POGRESSIVE_SIZES[id]!, game.progress[id]! + random.nextInRange(1, mostLearnt + 1));
    game.chosen.push(id);
  },
  prize: (game) => (game.isOver ? { bets: sum(game.chosen.map((id) => winOf(game, id))) } : undefined),
  restore: tellCircus,
  click: tellCircus,
});
