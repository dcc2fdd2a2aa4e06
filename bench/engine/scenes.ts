/** A scene as plain data. Every engine draws it from this alone. */
export interface Scene {
  name: string;
  width: number;
  height: number;
  /** How many atlas pictures the cells point into. */
  atlases: number;
  /** In draw order: a parent first, its whole subtree right behind it. */
  nodes: Node[];
  /**
   * The nodes from this index to the end are destroyed and built again before every frame.
   * They don't move; their texts show the time at which they were built.
   */
  popup?: number | undefined;
  /** An engine with an emitter of its own keeps as many particles alive as the swarm has, each for `lifeMs`, instead of moving these. */
  emitter?: { lifeMs: number; speed: number; scale: number };
  /** Chance or filters of their own make the engines' pictures differ, so they aren't compared. */
  isUncompared?: boolean;
}

/** A node without cell, text or clip is a plain group. Only groups and clips have children. */
export interface Node {
  /** Index of the parent, -1 for the scene itself. */
  parent: number;
  x: number;
  y: number;
  scale: number;
  alpha: number;
  /** Shows this cell of the atlases (atlas * 64 + cell), its centre at x, y. */
  cell?: number;
  /** Shows a number that changes, its top left corner at x, y. */
  text?: Text;
  /**
   * Its children show only inside 0, 0, width, height. Neither a clip nor what
   * holds it moves, turns, has a scale or lies in another clip. All in steps of 4,
   * so that the edges lie between two pixels on a canvas of a quarter of the size too.
   */
  clip?: { width: number; height: number };
  /** Its children, which lie inside 0, 0, width, height, are out of focus. The bare program leaves that out. */
  blur?: { width: number; height: number; radius: number };
  move?: Move;
  /** Only for nodes with a cell. */
  swap?: Swap;
}

export interface Text {
  from: number;
  /** Growth per second. */
  rate: number;
}

/** Shows the cells one after another, each in the next of the tints (0xrrggbb, multiplied with the picture). */
export interface Swap {
  cells: number[];
  tints: number[];
  /** Steps per second. */
  rate: number;
}

/** Goes over and over from where the node stands to dx, dy beside it; `rate` is rounds per second. */
export interface Move {
  dx: number;
  dy: number;
  rate: number;
  phase: number;
  life?: { spin: number; grow: number; fade: number };
}

/** Collects nodes; the same seed gives the same scene. */
export class Builder {
  readonly nodes: Node[] = [];
  #seed = 1;

  constructor(
    readonly name: string,
    readonly atlases = 1,
  ) {}

  /** A number from 0 to `limit`, the limit left out. */
  random(limit: number): number {
    this.#seed = (this.#seed * 48271) % 2147483647;
    return (this.#seed / 2147483647) * limit;
  }

  /** Any picture, of any of the scene's atlases. */
  picture(): number {
    return Math.floor(this.random(this.atlases)) * 64 + 11 + Math.floor(this.random(53));
  }

  add(parent: number, x: number, y: number, scale = 1, more: Partial<Node> = {}): number {
    return this.nodes.push({ parent, x, y, scale, alpha: 1, ...more }) - 1;
  }

  scene(popup?: number): Scene {
    const { name, atlases, nodes } = this;
    return { name, width: 1280, height: 720, atlases, nodes, popup };
  }
}

/** 10,000 sprites, each on its own way. */
const sprites = (atlases: number) => {
  const b = new Builder(`sprites, ${atlases} atlas${atlases > 1 ? 'es' : ''}`, atlases);
  for (let i = 0; i < 10_000; i++) {
    const [dx, dy] = [b.random(600) - 300, b.random(400) - 200];
    const move = { dx, dy, rate: 0.1 + b.random(0.4), phase: b.random(1) };
    b.add(-1, 300 + b.random(680), 200 + b.random(320), 0.5, { cell: b.picture(), move });
  }
  return b.scene();
};

/** 5 reels, each behind its own window, 60 fixed nodes around them, 3 counters, 200 particles. */
const slot = () => {
  const b = new Builder('slot screen');
  for (let reel = 0; reel < 5; reel++) {
    const window = b.add(-1, 292 + reel * 140, 120, 1, { clip: { width: 136, height: 420 } });
    const strip = b.add(window, 68, -70);
    for (let row = 0; row < 5; row++) {
      const move = { dx: 0, dy: 700, rate: 0.7 + reel * 0.1, phase: row / 5 };
      const cells = [b.picture(), b.picture(), b.picture()];
      b.add(strip, 0, 0, 2, { cell: cells[0]!, move, swap: { cells, tints: [0xffffff, 0xffd0a0], rate: 3 } });
    }
  }
  for (let i = 0; i < 20; i++) {
    const button = b.add(-1, 80 + (i % 10) * 124, i < 10 ? 60 : 660);
    b.add(button, 0, 0, 1.5, { cell: b.picture() });
    b.add(button, 0, 0, 0.8, { cell: b.picture() });
  }
  for (let i = 0; i < 3; i++) {
    b.add(-1, 300 + i * 240, 565, 0.6, { text: { from: 98_000 * 9 ** i, rate: 7_000 * 9 ** i } });
  }
  for (let i = 0; i < 200; i++) {
    const life = { spin: b.random(8) - 4, grow: 1.5, fade: 1 };
    const move = { dx: b.random(900) - 450, dy: b.random(500) - 250, rate: 0.5, phase: b.random(1), life };
    b.add(-1, 640, 330, 0.4, { cell: b.picture(), move });
  }
  return b.scene();
};

/** 100 branches, 20 groups deep, 9 sprites in each group: 20,000 nodes, of which 40 sprites and 10 groups move. */
const tree = () => {
  const b = new Builder('tree of 20,000');
  const move = { dx: 30, dy: 12, rate: 1, phase: 0 };
  for (let branch = 0; branch < 100; branch++) {
    const moves = branch % 2 === 0 ? branch / 2 : -1;
    let parent = -1;
    for (let depth = 0; depth < 20; depth++) {
      const first = depth === 0;
      const [x, y] = first ? [20 + (branch % 10) * 126, 20 + Math.floor(branch / 10) * 70] : [4, 2];
      const turn = moves % 5 === 0 && depth === 10;
      parent = b.add(parent, x, y, first ? 1 : 0.98, turn ? { move } : {});
      for (let i = 0; i < 9; i++) {
        const walk = moves % 5 > 0 && depth === moves % 20 && i === 4;
        b.add(parent, (i % 3) * 12, Math.floor(i / 3) * 10, 0.15, { cell: b.picture(), ...(walk && { move }) });
      }
    }
  }
  return b.scene();
};

/** A popup of 300 nodes over a small lobby, closed and opened again in every frame. */
const popup = () => {
  const b = new Builder('popup, 300 nodes');
  for (let i = 0; i < 40; i++) b.add(-1, 80 + (i % 10) * 124, 90 + Math.floor(i / 10) * 180, 1.8, { cell: b.picture() });
  const root = b.add(-1, 200, 60);
  b.add(root, 440, 300, 11, { cell: 12, alpha: 0.9 });
  for (let i = 0; i < 36; i++) {
    const item = b.add(root, 200 + (i % 6) * 90, 80 + Math.floor(i / 6) * 80);
    for (let k = 0; k < 6; k++) b.add(item, k * 12, k * 4, 0.9 - k * 0.12, { cell: b.picture() });
    b.add(item, 0, 26, 0.3, { text: { from: 1000 * i, rate: 100 } });
  }
  for (let i = 0; i < 10; i++) b.add(root, 200 + i * 50, 570, 0.7, { cell: b.picture() });
  return b.scene(root);
};

/** A list of 100 tiles scrolls behind a window; every tile has 5 pictures, a name and a growing jackpot. */
const lobby = () => {
  const b = new Builder('lobby, 100 tiles', 4);
  const window = b.add(-1, 40, 80, 1, { clip: { width: 1200, height: 560 } });
  const list = b.add(window, 0, 0, 1, { move: { dx: -4800, dy: 0, rate: 0.05, phase: 0 } });
  for (let i = 0; i < 100; i++) {
    const tile = b.add(list, 60 + Math.floor(i / 2) * 120, 140 + (i % 2) * 280);
    b.add(tile, 0, 0, 1.8, { cell: b.picture() });
    for (let k = 0; k < 4; k++) b.add(tile, k * 24 - 36, 70, 0.5, { cell: b.picture() });
    b.add(tile, -40, 90, 0.3, { text: { from: i, rate: 0 } });
    b.add(tile, -55, -95, 0.3, { text: { from: 10_000 * i, rate: 500 + i } });
  }
  for (let i = 0; i < 20; i++) b.add(-1, 80 + (i % 10) * 124, i < 10 ? 40 : 680, 0.9, { cell: b.picture() });
  return b.scene();
};

/** 120 numbers, all of them new in every frame. */
const counters = () => {
  const b = new Builder('120 counters');
  for (let i = 0; i < 120; i++) {
    const text = { from: 900 * i, rate: 1000 * (1 + (i % 9)) };
    b.add(-1, 24 + (i % 6) * 208, 16 + Math.floor(i / 6) * 35, 0.45, { text });
  }
  return b.scene();
};

/** 20,000 particles fly apart, turn, grow and fade. */
const particles = (): Scene => {
  const b = new Builder('20,000 particles');
  const emitter = { lifeMs: 500, speed: 700, scale: 0.1 };
  for (let i = 0; i < 20_000; i++) {
    const life = { spin: b.random(8) - 4, grow: 1, fade: 1 };
    b.add(-1, 640, 360, emitter.scale, {
      cell: b.picture(),
      move: { dx: b.random(700) - 350, dy: b.random(700) - 350, rate: 2, phase: b.random(1), life },
    });
  }
  return { ...b.scene(), emitter, isUncompared: true };
};

/** A popup of 300 nodes out of focus, in which something moves, so that it is blurred anew in every frame. */
const blurred = (): Scene => {
  const b = new Builder('blurred popup');
  const root = b.add(-1, 200, 60, 1, { blur: { width: 880, height: 600, radius: 16 } });
  b.add(root, 440, 300, 9, { cell: 12 });
  for (let i = 0; i < 298; i++) {
    const move = { dx: 40, dy: 0, rate: 1, phase: 0 };
    b.add(root, 190 + (i % 20) * 26, 60 + Math.floor(i / 20) * 34, 0.5, { cell: b.picture(), ...(i % 30 === 0 && { move }) });
  }
  return { ...b.scene(), isUncompared: true };
};

export default [sprites(1), sprites(4), slot(), tree(), popup(), lobby(), counters(), particles(), blurred()];
