interface Moving {
  x: number;
  y: number;
  /** Units a second. */
  vx: number;
  vy: number;
  /** Has left the globe. */
  isOut: boolean;
}

const stepMs = 8;
const gravity = 1900;

/** Balls that an air stream whirls through a round globe. Without it they fall, and come to rest on each other. */
export class Tumbling {
  readonly balls: readonly Moving[];
  isBlowing = true;
  #passed = 0;
  #left = 0;

  /** `reach`: how far from the middle a ball's own middle can get. `size`: its width. */
  constructor(
    places: readonly (readonly [x: number, y: number])[],
    private readonly reach: number,
    private readonly size: number,
  ) {
    this.balls = places.map(([x, y]) => ({ x, y, vx: 0, vy: 0, isOut: false }));
  }

  tick(ms: number): void {
    this.#left += Math.min(ms, 50); // after a pause the balls go on where they were
    for (; this.#left >= stepMs; this.#left -= stepMs) this.#step(stepMs / 1000);
  }

  /** How much of their speed balls keep when they meet. */
  get #bounce(): number {
    return this.isBlowing ? 0.82 : 0.25;
  }

  #step(seconds: number): void {
    this.#passed += seconds;
    const inside = this.balls.filter(({ isOut }) => !isOut);
    inside.forEach((ball, i) => {
      ball.vy += gravity * seconds;
      if (this.isBlowing) this.#blow(ball, i, seconds);
      const drag = this.isBlowing ? 0.999 : 0.99;
      ball.vx *= drag;
      ball.vy *= drag;
      ball.x += ball.vx * seconds;
      ball.y += ball.vy * seconds;
    });
    inside.forEach((ball, i) => {
      for (const other of inside.slice(i + 1)) this.#collide(ball, other);
    });
    for (const ball of inside) this.#keepInside(ball);
  }

  /** Up in the middle, the harder the lower, so that they fall again along the glass. */
  #blow(ball: Moving, i: number, seconds: number): void {
    const column = Math.max(0, 1 - Math.abs(ball.x) / (0.7 * this.reach));
    const depth = (ball.y + this.reach) / (2 * this.reach);
    ball.vy -= 16_000 * column * depth ** 2 * seconds;
    ball.vx += (1700 * Math.sin(this.#passed * 3.1 + i * 1.9) - 5 * ball.x * depth ** 2) * seconds;
  }

  #collide(a: Moving, b: Moving): void {
    const [dx, dy] = [b.x - a.x, b.y - a.y];
    const apart = Math.hypot(dx, dy) || 1;
    const overlap = this.size - apart;
    if (overlap <= 0) return;
    const [nx, ny] = [dx / apart, dy / apart];
    a.x -= (nx * overlap) / 2;
    a.y -= (ny * overlap) / 2;
    b.x += (nx * overlap) / 2;
    b.y += (ny * overlap) / 2;
    const closing = (a.vx - b.vx) * nx + (a.vy - b.vy) * ny;
    if (closing <= 0) return;
    const push = ((1 + this.#bounce) / 2) * closing;
    a.vx -= push * nx;
    a.vy -= push * ny;
    b.vx += push * nx;
    b.vy += push * ny;
  }

  #keepInside(ball: Moving): void {
    const far = Math.hypot(ball.x, ball.y);
    if (far <= this.reach) return;
    const [nx, ny] = [ball.x / far, ball.y / far];
    ball.x = nx * this.reach;
    ball.y = ny * this.reach;
    const outwards = ball.vx * nx + ball.vy * ny;
    if (outwards <= 0) return;
    ball.vx -= (1 + this.#bounce) * outwards * nx;
    ball.vy -= (1 + this.#bounce) * outwards * ny;
  }
}
