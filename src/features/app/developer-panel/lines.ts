import { Game } from '../../../engine/game/game.ts';
import { rgba, WHITE } from '../../../engine/nodes/values.ts';
import type { Stage } from '../../../engine/render/stage.ts';
import { memory } from '../../../engine/render/texture.ts';
import { SamplingMeter } from '../../../engine/statistics/sampling-meter.ts';
import { Screen } from '../../../framework/screen.ts';
import { build, label, sceneView } from '../../../framework/view.ts';
import type { Host } from '../../../runtime/host.ts';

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

const colours = { info: WHITE, critical: rgba(255, 90, 90) };
interface Line {
  readonly text: string;
  readonly colour?: keyof typeof colours;
}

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
export function displayLine(width: number, height: number, density: number): Line {
  const ratio = String(width / height).slice(0, 5);
  const mode = [width * density, height * density].map(Math.round).join('x');
  return { text: `Size(@${ratio}) Mode(${mode}@${ratio}) Coord(0, 0, ${Math.round(width)}, ${Math.round(height)})` };
}

const Lines = sceneView('DeveloperPanel/sceneLines.object', {
  memory: label('memory'),
  frameRate: label('frameRate'),
  display: label('display'),
  passes: label('passes'),
});

/** Prints how the client is doing in a corner of the screen, over everything. */
export async function showDebugLines(host: Host): Promise<void> {
  const game = host.get(Game);
  const view = await build(host, Lines, host.get(Screen).flights);
  const frames = new SamplingMeter(1000);
  const passes = new Map<string, MovingAverage>();
  const { frameStatistic } = game.stage;
  frameStatistic.passes = [];
  host.own(() => (frameStatistic.passes = undefined));
  const write = (name: keyof typeof view, { text, colour = 'info' }: Line) => {
    view[name].text = text;
    view[name].color = colours[colour];
  };
  let frame = 0;
  host.on(game.framePulse, (ms) => {
    frames.sample(ms);
    for (const { name, ms } of frameStatistic.passes ?? []) {
      if (!passes.has(name)) passes.set(name, new MovingAverage(60));
      passes.get(name)!.push(Math.trunc(ms));
    }
    const isDue = (every: number) => frame % every === 0;
    if (isDue(10)) write('frameRate', frameRateLine(frames.samplesPerInterval));
    if (isDue(60)) {
      const { usedJSHeapSize = 0, jsHeapSizeLimit = 0 } = heap();
      write('memory', memoryLine(usedJSHeapSize, jsHeapSizeLimit, memory.used, game.content.opened.length, shapesOf(game.stage)));
      write('display', displayLine(game.screen.width, game.screen.height, game.density));
    }
    const slow = [...passes].filter(([, { average }]) => average >= 1);
    view.passes.text = slow.map(([name, { average }]) => `${name}: ${average.toFixed(1)}`).join('\n');
    frame++;
  });
  await host.wait(new Promise(() => {}));
}
