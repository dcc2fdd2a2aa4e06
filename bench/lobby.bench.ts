import { hallGame, hallServer, machineRows } from '../src/lobby/testkit.ts';
import { showPictures } from './pictures.ts';
import { against, bestOf, type Row } from './row.ts';

/** A player whose server has so many machines, every third with a jackpot that grows. */
async function withMachines(count: number) {
  const rows = machineRows(count).map((row) =>
    row.id % 3 ? row : { ...row, jackpot: 1e7 * row.id, jackpotPerSecond: 500, isAnimated: true },
  );
  const hall = await hallGame(hallServer(rows));
  showPictures(hall.game, 168, 234);
  return hall;
}

/** Each call of `glide` moves the hall on by a frame, and back at its end. */
async function gliding(count: number) {
  const { game, session, visit, frames } = await withMachines(count);
  const { list } = await visit();
  let way = 18; // units: a screen in a second
  const glide = () => {
    if (list.scroll <= 0) way = 18;
    if (list.scroll >= list.end) way = -18;
    list.scroll += way;
    game.frame(16);
  };
  for (let i = 0; i < 200; i++) {
    glide();
    await frames(1); // until there are as many tiles as can be seen at once
  }
  const tenScreens = () => {
    for (let i = 0; i < 700; i++) glide();
  };
  return { tenScreens, end: () => session.end() };
}

const scaling: Row = {
  what: 'ten screens of the lobby with 1000 machines, not 30',
  async measure(run) {
    const [many, few] = [await gliding(1000), await gliding(30)];
    const times = await against('', many.tenScreens, few.tenScreens).measure(run);
    many.end();
    few.end();
    return times;
  },
};

/** These count script alone; `start.bench.ts` has the way to the lobby in a browser. */
const budgets: Row[] = [
  {
    what: 'a frame of scrolling through 230 machines, against its budget',
    async measure(run) {
      const { tenScreens, end } = await gliding(230);
      const ours = (await bestOf(run, async () => tenScreens())) / 700;
      end();
      return { ours, plain: 0.5 };
    },
  },
  {
    what: 'from the login to a tile that can be tapped, 230 machines, against its budget',
    async measure(run) {
      const ours = await bestOf(run, async () => {
        const { session, visit } = await withMachines(230);
        await visit();
        session.end();
      });
      return { ours, plain: 1200 };
    },
  },
  {
    what: 'back from a machine to a tile that can be tapped, 230 machines, against its budget',
    async measure(run) {
      const { session, visit } = await withMachines(230);
      const ours = await bestOf(run, async () => (await visit()).host.end());
      session.end();
      return { ours, plain: 300 };
    },
  },
];

export default [scaling, ...budgets];
