import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Vector2D } from '../../engine/nodes/values.ts';
import type { Host } from '../../runtime/host.ts';
import { int, reader } from '../../runtime/record.ts';
import { move, par, play } from '../../runtime/steps.ts';
import { middleIn } from '../motion/motion.ts';
import { reopen } from './actions.ts';
import type { Exec } from './engine.ts';
import { isTrue, numberOf } from './expression.ts';
import { parseList } from './templates.ts';

export interface ArtCell {
  readonly gameField: number;
  readonly reel: number;
  readonly line: number;
}

/** What a machine does for the scripts of its engine. */
export interface ArtMachine {
  /** The middle of a cell, on the screen. */
  positionOf(cell: ArtCell): Vector2D;
  animateIcon(cell: ArtCell, action: string, animation: string): Promise<unknown>;
  showIcon(cell: ArtCell, isVisible: boolean): void;
  replaceIcon(cell: ArtCell, iconId: number): void;
  showNoWinLine(field: { gameField: number; iconIds: readonly number[]; countLine: number; countReel: number; upperLine: number }): void;
  startFeature(featureName: string, featureId: number, actionName: string): void;
  showPopup(eventId: string): Promise<unknown>;
  setTotalBet(totalBet: number): void;
  /** Lets the player tell others of what a popup shows, for as long as the host lives. */
  offerSharing(popup: Host, root: SceneNode): void;
  requestParameters(): object;
}

function machineOf({ engine }: Exec): ArtMachine {
  if (!engine.options.machine) throw new Error('Only an engine with the option `machine` can do that');
  return engine.options.machine;
}

const cellOf = (exec: Exec): ArtCell => ({ gameField: exec.number('gameField', 0), reel: exec.number('reel'), line: exec.number('line') });
const numbersIn = (exec: Exec, field: string) => {
  const given = exec.action[field];
  return (Array.isArray(given) ? given : parseList(exec.raw(field), exec.context.variables)).map(numberOf);
};
const putOn = (exec: Exec, node: SceneNode, cell: ArtCell) => {
  const point = machineOf(exec).positionOf(cell);
  Object.assign(node, { layout: undefined }, node.parent?.fromScreen(point) ?? point);
};

/** Copies of one scene over cells of the reels, in groups by a key. */
interface Presenter {
  readonly host: Host;
  readonly holder: SceneNode;
  readonly resId: string;
  readonly items: Map<string, SceneNode[]>;
}
const presenters = new WeakMap<Host, Presenter>();
const nameOf = (exec: Exec) => `presenter ${exec.text('name')}`;
const Icon = reader({ GameFieldIndex: int, ReelIndex: int, LineIndex: int });

function presenterOf(exec: Exec): Presenter {
  const host = exec.engine.open.get(nameOf(exec));
  if (!host) throw new Error(`There is no ${nameOf(exec)}`);
  return presenters.get(host)!;
}
const itemsOf = (exec: Exec) => presenterOf(exec).items.get(exec.text('key', '')) ?? [];

function clear({ items }: Presenter): void {
  for (const node of [...items.values()].flat()) node.dispose();
  items.clear();
}

async function showPresenter(exec: Exec): Promise<void> {
  const presenter = presenterOf(exec);
  if (exec.action['reset']) clear(presenter);
  const cells = [exec.value('location')].flat().map((icon) => Icon(icon, 'location'));
  for (const { GameFieldIndex: gameField, ReelIndex: reel, LineIndex: line } of cells) {
    const node = await exec.engine.resources.create(presenter.resId, presenter.host);
    presenter.holder.add(node);
    putOn(exec, node, { gameField, reel, line });
    presenter.items.set(exec.text('key', ''), [...itemsOf(exec), node]);
  }
}

export const machineActions: Readonly<Record<string, (exec: Exec) => unknown>> = {
  startFeature: (exec) => machineOf(exec).startFeature(exec.text('featureName'), exec.number('featureId', 0), exec.text('actionName', '')),
  showPopup: (exec) => exec.lasting(machineOf(exec).showPopup(exec.text('eventId'))),
  setTotalBet: (exec) => machineOf(exec).setTotalBet(exec.number('totalBet')),

  iconAnimation: (exec) => exec.lasting(machineOf(exec).animateIcon(cellOf(exec), exec.text('action'), exec.text('anim', ''))),
  changeIconVisibility: (exec) => machineOf(exec).showIcon(cellOf(exec), isTrue(exec.value('isVisible'))),
  iconReplacer: (exec) =>
    numbersIn(exec, 'fromIcons').includes(exec.number('iconId')) && machineOf(exec).replaceIcon(cellOf(exec), exec.number('toIcon')),
  changeReelPosition: (exec) => putOn(exec, exec.node(), cellOf(exec)),
  noWinLine: (exec) =>
    machineOf(exec).showNoWinLine({
      gameField: exec.number('gameField', 0),
      iconIds: numbersIn(exec, 'iconIds'),
      countLine: exec.number('countLine'),
      countReel: exec.number('countReel'),
      upperLine: exec.number('upperLine', 0),
    }),

  createGameFieldPresenter(exec) {
    const [holder, host] = [exec.node('holder'), reopen(exec, nameOf(exec))];
    presenters.set(host, { host, holder, resId: exec.address(), items: new Map() });
  },
  showGameFieldPresenter: showPresenter,
  moveGameFieldPresenter(exec) {
    const { host, holder } = presenterOf(exec);
    const { x, y } = middleIn(holder, exec.node('target'));
    return host.animate(par(...itemsOf(exec).map((node) => move(node, { x, y }, exec.number('duration')))));
  },
  playGameFieldPresenter: (exec) =>
    exec.lasting(presenterOf(exec).host.animate(par(...itemsOf(exec).map((node) => play(node, exec.text('state')))))),
  hideGameFieldPresenter: (exec) => clear(presenterOf(exec)),
  removeGameFieldPresenter: (exec) => exec.engine.open.get(nameOf(exec))?.end(),
};
