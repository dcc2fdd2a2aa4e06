import { curves } from '../../../engine/actions/easing.ts';
import { changePlace } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { flyTo, sound } from '../../../framework/motion/motion.ts';
import { Screen } from '../../../framework/screen/screen.ts';
import { build, button, holder, label, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Signal } from '../../../runtime/signal.ts';
import { move, par, play, type Stateful } from '../../../runtime/steps.ts';
import { faceOf } from '../../../store/rewards/api.ts';
import { placeLike } from '../kit/api.ts';
import { showLevelsAppearing } from './model.ts';
import type { SmashAheadGame, SmashAheadItem } from './server.ts';
import { rowHeight, rowWidth, stonesInRow } from './theme.ts';

const Row = sceneView('SmashAhead/Arena/sceneRow.object', {
  row: states('wallRow', 'ahead', 'active', 'past'),
  safe: states('safeMark', 'still', 'shines'),
  stones: holder('stones'),
});
const Stone = sceneView('SmashAhead/Arena/sceneStone.object', {
  stone: states('stone', 'whole', 'breaks', 'broken', 'missed'),
  ground: states('stoneGround', 'plain', 'golden'),
  found: states('found', 'REWARD', 'MULTIPLIER', 'VILLAIN'),
  icon: holder('rewardIcon'),
  caption: label('rewardTxt'),
  multiplier: label('multiplierTxt'),
  smash: button('stoneBtn'),
});
type StoneView = ViewOf<typeof Stone>;
const Multiplier = sceneView('SmashAhead/Arena/sceneMultiplier.object', { multiplier: holder('multiplier'), text: label('multiplierTxt') });

const units = (length: number) => ({ share: 0, units: length });

/** The wall of stones, and the ram who runs at it. */
export function wall(
  host: Host,
  whole: SceneNode & Stateful<'stands' | 'falls'>,
  into: SceneNode,
  ram: SceneNode & Stateful<'rests' | 'runs' | 'cheers'>,
) {
  const picked = new Signal<string>();
  let shown: { readonly life: Host; readonly rows: readonly ViewOf<typeof Row>[]; readonly stones: Map<string, StoneView> } | undefined;

  async function fill(life: Host, view: StoneView, item: SmashAheadItem, isPast: boolean): Promise<void> {
    if (item.kind !== 'HIDDEN') view.found.state = item.kind;
    view.multiplier.text = item.kind === 'MULTIPLIER' ? `×${item.multiplier}` : '';
    view.stone.state = item.isPicked ? 'broken' : isPast ? 'missed' : 'whole';
    const [first] = item.rewards;
    if (first) await faceOf(first, { isShort: 'always' })(life, view);
  }

  /** The rows share the height of the wall, however many there are. */
  function placesFor(count: number): readonly SceneNode[] {
    const [lowest] = into.children;
    while (into.children.length < count) placeLike(lowest!, `row_${into.children.length}`);
    const scale = Math.min(1, stonesInRow.length / count);
    for (const [i, place] of into.children.entries())
      changePlace(place, 'all', { offset: [0, -22 - i * rowHeight * scale], size: [units(rowWidth / scale), units(rowHeight)], scale });
    return into.children;
  }

  return {
    picked,
    /** Lays the whole wall anew; its stones are hidden until they appear. */
    async lay(game: SmashAheadGame, isHidden: boolean): Promise<void> {
      shown?.life.end();
      const life = host.child();
      const places = placesFor(game.levels.length);
      const [rows, stones] = [[] as ViewOf<typeof Row>[], new Map<string, StoneView>()];
      shown = { life, rows, stones };
      for (const [i, { items, isSafe }] of game.levels.entries()) {
        const row = await build(life, Row, places[i]);
        rows.push(row);
        row.safe.visible = isSafe;
        row.row.state = i < game.activeLevel ? 'past' : 'ahead';
        for (const item of items) {
          const view = await build(life, Stone, row.stones);
          stones.set(item.id, view);
          view.ground.state = game.premium ? 'golden' : 'plain';
          view.stone.visible = !isHidden;
          view.smash.enabled = false;
          life.on(view.smash.tapped, () => picked.emit(item.id));
          await fill(life, view, item, i < game.activeLevel || (item.isPicked && game.isEndGame));
        }
      }
    },
    appear: ({ levels }: SmashAheadGame) =>
      showLevelsAppearing(
        host,
        levels.map(({ items }) => items.flatMap(({ id }) => shown?.stones.get(id)?.stone ?? [])),
      ),
    /** Where no ogre hides, the star shines for a moment. */
    greetSafeRows({ levels }: SmashAheadGame): void {
      for (const [i, row] of shown?.rows.entries() ?? [])
        if (levels[i]?.isSafe) shown!.life.start((me) => me.animate(play(row.safe, 'shines')));
    },
    /** The row that comes next is lit. */
    highlight({ activeLevel }: SmashAheadGame): void {
      for (const [i, row] of shown?.rows.entries() ?? []) {
        row.row.state = i < activeLevel ? 'past' : i === activeLevel ? 'active' : 'ahead';
      }
    },
    /** Only the stones of one row can be smashed; none while `level` is undefined. */
    enable({ levels }: SmashAheadGame, level: number | undefined): void {
      for (const [i, { items }] of levels.entries()) {
        for (const { id } of items) {
          const stone = shown?.stones.get(id);
          if (stone) stone.smash.enabled = i === level;
        }
      }
    },
    /** He lowers his horns, runs, and the stone bursts. Then the whole row shows what it has hidden. */
    async smash(game: SmashAheadGame, level: number): Promise<void> {
      const items = game.levels[level]?.items ?? [];
      const hit = items.find(({ isPicked }) => isPicked);
      const stone = hit && shown?.stones.get(hit.id);
      if (!stone || !shown) return;
      ram.state = 'runs';
      const [x, y] = [ram.x, ram.y];
      await host.animate(sound('SmashAhead/run'), flyTo(ram, stone.stone, 420, curves.in));
      await fill(shown.life, stone, hit, true);
      stone.stone.state = 'breaks';
      ram.state = 'rests';
      await host.animate(sound(hit.kind === 'VILLAIN' ? 'SmashAhead/ogre' : 'SmashAhead/smash'), move(ram, { x, y }, 520, curves.out));
      const { life, stones } = shown;
      await Promise.all(items.filter((item) => item !== hit).map((item) => fill(life, stones.get(item.id)!, item, true)));
    },
    /** A found multiplier flies to each of the rewards that it raises. */
    async moveMultipliers(game: SmashAheadGame, level: number, targets: readonly SceneNode[]): Promise<void> {
      const found = game.levels[level]?.items.find(({ isPicked, kind }) => isPicked && kind === 'MULTIPLIER');
      const from = found && shown?.stones.get(found.id)?.multiplier;
      if (!from || targets.length === 0) return;
      await host.run(async (me) => {
        const { flights } = me.get(Screen);
        const flying = await Promise.all(targets.map(() => build(me, Multiplier, flights)));
        for (const { text } of flying) text.text = from.text;
        const flight = ({ multiplier }: ViewOf<typeof Multiplier>, i: number) => [
          flyTo(multiplier, from, 0),
          par(flyTo(multiplier, targets[i]!, 620, curves.in), move(multiplier, { scale: 1.5 }, 620)),
        ];
        from.visible = false;
        await me.animate(sound('SmashAhead/multiplies'), par(...flying.map(flight)));
      });
    },
    fall: () => host.animate(play(whole, 'falls')),
  };
}
