import { Game } from '../../../engine/game/game.ts';
import { rgba, WHITE } from '../../../engine/nodes/values.ts';
import { contextOf } from '../../../engine/render/gl.ts';
import type { Stage } from '../../../engine/render/stage.ts';
import { memory } from '../../../engine/render/texture.ts';
import { SamplingMeter } from '../../../engine/statistics/sampling-meter.ts';
import { Screen } from '../../../framework/screen/screen.ts';
import { build, label, sceneView } from '../../../framework/views/view.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { countLeaks, countWaits } from './leaks.ts';

/** The mean of the newest `size` samples. */
export class MovingAverage {
  readonly #samples: number[] = [];
  #count = 0;
  average = 0;

  constructor(private readonly size: number) {}

  push(value: number): void {
    const slot = this.#count++ % this.size;
    const replaced = this.#samples[slot];
    this.#samples[slot] = value;
    this.average += replaced === undefined ? (value - this.average) / this.#count : (value - replaced) / this.size;
  }
}

/** What can be shown, from the top down. */
export const lineKeys = ['frameRate', 'memory', 'display', 'deferredResults', 'leaks', 'passes'] as const;
type LineKey = (typeof lineKeys)[number];

/** The lines that somebody wants to see. */
class DebugLineSet {
  readonly #keys = new Set<LineKey>(lineKeys);
  /** Set until the display has followed. */
  isChanged = true;

  has(key: LineKey): boolean {
    return this.#keys.has(key);
  }
  add(key: LineKey): void {
    if (this.has(key)) return;
    this.#keys.add(key);
    this.isChanged = true;
  }
  remove(key: LineKey): void {
    if (this.#keys.delete(key)) this.isChanged = true;
  }
}
export const debugLineSet = perSession(() => new DebugLineSet());

const colours = { info: WHITE, warning: rgba(255, 214, 70), critical: rgba(255, 90, 90) };
interface Line {
  readonly text: string;
  readonly colour: keyof typeof colours;
}

const countLine = (text: string, count: number): Line => ({ text, colour: count > 100 ? 'critical' : count > 10 ? 'warning' : 'info' });
export const deferredResultsLine = (count: number): Line => countLine(`Deferred results: ${count}`, count);
export const leaksLine = (count: number): Line => countLine(`Leaks: ${count} refs`, count);

const megabytes = (bytes: number) => Math.round(bytes / 1024 / 1024);
export const memoryLine = (used: number, total: number, textures: number, packages: number, shapes: number): Line => ({
  text: `Memory: ${megabytes(used)}Mb (T: ${megabytes(textures)} (${packages}) | V: ${megabytes(shapes)}) / ${megabytes(total)} Mb`,
  colour: used > 0.8 * total ? 'critical' : 'info',
});
export const frameRateLine = (fps: number): Line => ({
  text: `${'_'.repeat(19)}FPS: ${fps.toFixed(0)}`,
  colour: fps < 24 ? 'critical' : 'info',
});

/** Bytes that the scripts take now and may take. Not every browser tells. */
const heap = (): { readonly usedJSHeapSize?: number; readonly jsHeapSizeLimit?: number } => Reflect.get(performance, 'memory') ?? {};

/** Bytes of what the graphics card knows about the nodes, beside their textures. */
const shapesOf = ({ tables, indices }: Stage) => tables.reduce((sum, { ints }) => sum + ints.byteLength, indices.byteLength);

/** The screen's shape, its pixels, and the units from its left and top edge to its right and lower one. */
export function displayLine(width: number, height: number, density: number, capabilities = ''): Line {
  const ratio = String(width / height).slice(0, 5);
  const mode = [width * density, height * density].map(Math.round).join('x');
  const coordinates = [0, 0, width, height].map(Math.round).join(', ');
  return { text: `Size(@${ratio}) Mode(${mode}@${ratio}) Coord(${coordinates})${capabilities}`, colour: 'info' };
}

/** Whether the card is reached through DirectX, and whether it takes textures for screens of high definition. */
function capabilitiesOf({ canvas }: Game): string {
  const gl = contextOf(canvas);
  const card = String(gl.getParameter(gl.getExtension('WEBGL_debug_renderer_info')?.UNMASKED_RENDERER_WEBGL ?? gl.RENDERER));
  return (/Direct3D/.test(card) ? ' DX' : '') + (gl.getParameter(gl.MAX_TEXTURE_SIZE) >= 4096 ? ' HD' : '');
}

const mostInterruptions = 8;

/** The passes that take time, a line for each, and the nodes that need a draw call of their own. */
function passesLine(game: Game, averages: Map<string, MovingAverage>): Line {
  for (const { name, ms } of game.stage.frameStatistic.passes ?? []) {
    if (!averages.has(name)) averages.set(name, new MovingAverage(60));
    averages.get(name)!.push(Math.trunc(ms));
  }
  const slow = [...averages].filter(([, { average }]) => average >= 1);
  const interruptions = game.stage.runs.flatMap(({ interruptedBy }) => interruptedBy ?? []).slice(0, mostInterruptions);
  const lines = [...slow.map(([name, { average }]) => `${name}: ${average.toFixed(1)}`), ...interruptions];
  return { text: lines.join('\n'), colour: 'info' };
}

const DebugBoard = sceneView('DeveloperPanel/sceneLines.object', {
  frameRate: label('frameRate'),
  memory: label('memory'),
  display: label('display'),
  deferredResults: label('deferredResults'),
  leaks: label('leaks'),
  passes: label('passes'),
});

/** Prints how the client is doing in a corner of the screen, over everything. */
export async function showDebugBoard(host: Host): Promise<void> {
  const game = host.get(Game);
  const view = await build(host, DebugBoard, host.get(Screen).flights);
  const wanted = host.get(debugLineSet);
  wanted.isChanged = true;
  const frames = new SamplingMeter(1000);
  const [leaks, waits] = [countLeaks(host), countWaits(host)];
  const passes = new Map<string, MovingAverage>();
  const capabilities = capabilitiesOf(game);
  const { frameStatistic } = game.stage;
  frameStatistic.passes = [];
  game.stage.isStale = true; // runs say only from now on what interrupts them
  host.own(() => (frameStatistic.passes = undefined));

  /** Every so many frames. */
  const lines: Readonly<Record<LineKey, readonly [every: number, read: () => Line]>> = {
    frameRate: [10, () => frameRateLine(frames.samplesPerInterval)],
    memory: [
      60,
      () => {
        const { usedJSHeapSize = 0, jsHeapSizeLimit = 0 } = heap();
        return memoryLine(usedJSHeapSize, jsHeapSizeLimit, memory.used, game.content.opened.length, shapesOf(game.stage));
      },
    ],
    display: [60, () => displayLine(game.screen.width, game.screen.height, game.density, capabilities)],
    deferredResults: [120, () => deferredResultsLine(waits())],
    leaks: [120, () => leaksLine(leaks())],
    passes: [1, () => passesLine(game, passes)],
  };
  let frame = 0;
  host.on(game.framePulse, (ms) => {
    frames.sample(ms);
    for (const key of lineKeys) {
      const [every, read] = lines[key];
      const line = view[key];
      if (wanted.isChanged) line.visible = wanted.has(key);
      if (!line.visible || (!wanted.isChanged && frame % every > 0)) continue;
      const { text, colour } = read();
      line.text = text;
      line.color = colours[colour];
    }
    wanted.isChanged = false;
    frame++;
  });
  await host.wait(new Promise(() => {}));
}
