/*
 * Measures what features cost a frame while they have nothing to do. Two games start side by side,
 * one with 70 features that register a widget, an action, an outlet's content and an interrupt,
 * the other with none. `against` then gets a frame of each to compare, and both sessions end once
 * the figures are there.
 */
import { Game } from '../src/engine/game/game.ts';
import { feature, featureModule } from '../src/framework/feature.ts';
import { interrupt } from '../src/framework/screen/interrupt.ts';
import { fill, outlet } from '../src/framework/screen/outlets.ts';
import { GameServer, startGame } from '../src/framework/testkit.ts';
import { action } from '../src/framework/user-actions.ts';
import { widget } from '../src/framework/widgets/widget.ts';
import { clock } from '../src/runtime/clock.ts';
import { live } from '../src/runtime/live.ts';
import { against, type Row } from './row.ts';

const hour = 3_600_000;

/** Has all that a feature usually registers, and nothing to show. */
function idle(number: number) {
  // The answer names its own end, an hour ahead, and counts as fresh until then; the widget's
  // state takes the same time.
  const source = live({ ask: async () => ({ endsAt: clock.now() + hour }) }, { freshUntil: ({ endsAt }) => endsAt });
  const parts = feature({
    always: [
      widget({ type: 'NONE', logo: 'ui/gift', source, state: ({ endsAt }) => ({ until: endsAt }), open() {} }),
      action(`OPEN_${number}`, () => {}),
      fill(outlet('elsewhere'), () => {}),
      (host) => interrupt(host, { rank: 'offer', in: ['GAME'] }, () => {}),
    ],
  });
  return featureModule({ name: `Idle${number}`, flags: [], load: async () => ({ default: parts }) });
}

const what = 'a frame with 70 idle features, against one with none';
export default [
  {
    what,
    async measure(run) {
      const games = await Promise.all(
        [70, 0].map((length) =>
          startGame(
            Array.from({ length }, (_, i) => idle(i)),
            new GameServer(),
          ),
        ),
      );
      // `Promise.all` keeps the order of the lengths, so the game with 70 features comes first.
      const [ours, plain] = games.map(({ session }) => session.get(Game)) as [Game, Game];
      const figures = await against(
        what,
        () => ours.frame(16),
        () => plain.frame(16),
      ).measure(run);
      for (const { session } of games) session.end();
      return figures;
    },
  },
] satisfies Row[];
