import type { Touch, TouchListener } from '../../engine/input/touch.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Size, Vector2D } from '../../engine/nodes/values.ts';
import type { Life } from '../../runtime/life.ts';
import { Signal } from '../../runtime/signal.ts';

export const pointerEvents = ['POINTER_UP', 'POINTER_DOWN', 'POINTER_OUT', 'POINTER_MOVE'] as const;
export type PointerEvent = (typeof pointerEvents)[number];

/** The player's finger on the machine: from 0 at the left and at the top to 1. Its node stands on its head. */
export class MachineInput implements TouchListener {
  readonly events: Readonly<Record<PointerEvent, Signal<Vector2D>>> = {
    POINTER_UP: new Signal(),
    POINTER_DOWN: new Signal(),
    POINTER_OUT: new Signal(),
    POINTER_MOVE: new Signal(),
  };

  constructor(private readonly node: SceneNode) {
    node.touch = this;
  }

  begin = (touch: Touch): void => this.#tell('POINTER_DOWN', touch);
  move = (touch: Touch): void => this.#tell('POINTER_MOVE', touch);
  end = (touch: Touch): void => this.#tell('POINTER_UP', touch);
  cancel = (touch: Touch): void => this.#tell('POINTER_OUT', touch);

  #tell(event: PointerEvent, touch: Touch): void {
    const { x, y } = this.node.fromScreen(touch);
    this.events[event].emit({ x: x / this.node.width, y: 1 - y / this.node.height });
  }
}

interface Hook {
  readonly heard: Readonly<Record<PointerEvent, (at: Vector2D) => void>>;
}
export function install(life: Life, input: Pick<MachineInput, 'events'>, { heard }: Hook): void {
  for (const event of pointerEvents) life.on(input.events[event], heard[event]);
}

const longPress = 5000; // ms
/** A part of the machine's size: a thumb trembles. */
const slack = 0.03;

/** Fires when a finger rests on the machine for five seconds. */
export class LongClickHook implements Hook {
  #timer: ReturnType<typeof setTimeout> | undefined;
  #start: Vector2D = { x: 0, y: 0 };

  constructor(private readonly fire: () => void) {}

  readonly #stop = () => clearTimeout(this.#timer);
  readonly heard = {
    POINTER_DOWN: (at: Vector2D) => {
      this.#stop();
      this.#start = at;
      this.#timer = setTimeout(this.fire, longPress);
    },
    POINTER_MOVE: ({ x, y }: Vector2D) => void (Math.hypot(x - this.#start.x, y - this.#start.y) > slack && this.#stop()),
    POINTER_UP: this.#stop,
    POINTER_OUT: this.#stop,
  };
}

const clicks = 7;
const clicksWithin = 3000; // ms
const corner = 80; // pixels

/** Fires when somebody taps the machine's upper left corner seven times in a row. */
export class MultipleClicksHook implements Hook {
  #times: number[] = [];

  constructor(
    private readonly fire: () => void,
    /** The machine's area, in pixels. */
    public clientRect: Size,
    private readonly now: () => number = Date.now,
  ) {}

  readonly heard = {
    POINTER_DOWN: () => {},
    POINTER_MOVE: () => {},
    POINTER_OUT: () => void (this.#times = []),
    POINTER_UP: ({ x, y }: Vector2D) => {
      const isInCorner = x * this.clientRect.width <= corner && y * this.clientRect.height <= corner;
      const now = this.now();
      this.#times = isInCorner ? [...this.#times.filter((time) => now - time < clicksWithin), now] : [];
      if (this.#times.length < clicks) return;
      this.#times = [];
      this.fire();
    },
  };
}
