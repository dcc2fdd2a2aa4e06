import { beforeAll, expect, test } from 'vitest';
import { gatherStandIns } from '../../../local/server/gather.ts';
import type { SceneSource } from '../../engine/scenes/source.ts';
import type { Module } from '../../framework/feature.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { DiceBonus } from '../../lobby/bottom-bar/api.ts';
import type { Host } from '../../runtime/host.ts';
import { sum } from '../../runtime/numbers.ts';
import { Random } from '../../runtime/random.ts';
import { num, reader } from '../../runtime/record.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { wallet } from '../../runtime/wallet.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import type { Player } from '../../stand-in/player.ts';
import { coinsAnimator } from '../../store/coins-animator/module.ts';
import { heldBonuses } from '../../store/user-bonuses/stand-in.ts';
import { type BonusGameEntry, BonusGames } from '../api.ts';
import { heldBonusGames, holdBonusGame } from '../games.stand-in.ts';
import { bonusGameModule } from '../module.ts';
import { ferrowynModule } from './ferrowyn/module.ts';
import { giveTapGame, waitingTapGame } from './ferrowyn/stand-in.ts';
import { pipvaultBonus } from './pipvault/module.ts';
import { diceOf } from './pipvault/stand-in.ts';

interface Case {
  readonly module: Module;
  /** Gives the player a game, and says for how many coins it is played. */
  readonly given: (player: Player) => unknown;
  /** Opens it where the player has left it. */
  readonly open: (session: Host) => Promise<unknown>;
  readonly isOver: (player: Player) => boolean;
}

const files = import.meta.glob<BonusGameEntry | readonly BonusGameEntry[]>('../../**/bonus-games.ts', { import: 'default', eager: true });
/** Or the first game would stand still until its code is compiled. */
beforeAll(() =>
  Promise.all(
    Object.values(files)
      .flat()
      .flatMap((entry) => ('load' in entry ? entry.load() : [])),
  ),
);

const held = (type: string): Case => ({
  module: bonusGameModule,
  given: (player) => holdBonusGame(player, { type, bet: 1000 }),
  open: (session) => session.ask(BonusGames.play, { type, guid: '', skinId: 0, launchMode: 'SLOT_BONUS' }),
  isOver: (player) => heldBonusGames(player, type).length === 0,
});
const cases: Record<string, Case> = {
  ...Object.fromEntries(
    Object.values(files).flatMap((file) => [file].flat().flatMap(({ types }) => types.map((type) => [type, held(type)]))),
  ),
  'the dice vault': {
    module: pipvaultBonus,
    given: (player) => grant(player, [item(SkuId.PIPVAULT, { durationSec: 7200 })]),
    open: (session) => session.ask(DiceBonus.play, { bonusTypeId: 'PIPVAULT' }),
    isOver: (player) => diceOf(player).rolled.length > 0 && heldBonuses(player, 'PIPVAULT').length === 0,
  },
  "the lion's drum": {
    module: ferrowynModule,
    given: giveTapGame,
    open: () => new Promise(() => {}), // the lobby begins it by itself
    isOver: (player) => waitingTapGame(player) === undefined,
  },
};

const sceneFiles = import.meta.glob<readonly SceneSource[]>(['../**/*.scene.ts', '../../machines/**/*.scene.ts'], { import: 'default' });
const scenes = Promise.all(Object.values(sceneFiles).map((load) => load())).then((all) => all.flat());
const routes = gatherStandIns().then((all) => Object.fromEntries(all.map((route) => [`${route.http} ${route.base}/${route.path}`, route])));

/** Of the answer to the last request of a game. */
const Paid = reader({ win: num, coins: num, totalCoinsWinValue: num, totalJackpotWinValue: num });
const turn = () => new Promise((done) => void setImmediate(done));

test.each(Object.entries(cases))('%s: random taps and a new page after each step find the coins that it pays', async (_, game) => {
  const [random, server] = [new Random(7), new GameServer(await routes)];
  server.change(game.given);
  const coins = () => server.change((player) => player.coins);
  const state = () => server.change((player) => JSON.stringify([...player.kept]));
  const before = coins();
  let paid = 0;
  const { send } = server;
  server.send = async (call) => {
    const answer = await send.call(server, call);
    if (/(collect|finish)$/.test(call.path)) paid += sum(Object.values(Paid(answer.payload)));
    return answer;
  };

  for (let steps = 0; !server.change(game.isOver); steps++) {
    if (steps > 200) throw new Error('After two hundred steps it is not over.');
    const [page, stateBefore] = [await startGame([game.module, coinsAnimator], server, await scenes), state()];
    let isOpen = true;
    game.open(page.session).then(
      () => (isOpen = false),
      () => {},
    );
    const patience = Date.now() + 60_000; // the game's code still has to load
    for (let turns = 0; isOpen && state() === stateBefore; turns++) {
      const nodes = page.tappable();
      if (Date.now() > patience) throw new Error(`The game stands still at ${state()}. To tap there is ${nodes.join(', ') || 'nothing'}.`);
      if (turns % 5 === 0 && nodes.length > 0) await page.tap(random.pick(nodes)!);
      await turn();
    }
    page.session.end();
  }
  const { session } = await startGame([game.module], server);
  await session.get(wallet).updateScores();
  expect([coins() - before, session.get(wallet).shown]).toEqual([paid, coins()]);
});
