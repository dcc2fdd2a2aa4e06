/** Firefox and Safari's engine, as players have them. Each is steered by the standard that it speaks itself. */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { type AddressInfo, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { WebSocket } from 'ws';
import { findOtherBrowsers } from './browser.ts';
import { patience, Player } from './player.ts';

/** What a browser does for us. The functions that it runs come as their source. */
interface Driver {
  open(address: string): Promise<unknown>;
  /** Runs the body of a function with one text, and gives the text that it returns or promises. */
  run(body: string, text: string): Promise<string>;
  /** Mouse and keys, as both standards write them. */
  act(actions: readonly object[]): Promise<unknown>;
}

const window = { width: 640, height: 360 };

/** A program with a screen of its own. All that it starts ends with it. */
function onScreen(command: string, ...args: readonly string[]): ChildProcess {
  const screen = ['-a', '-s', `-screen 0 ${2 * window.width}x${2 * window.height}x24`];
  const program = spawn('xvfb-run', [...screen, command, ...args], { detached: true, stdio: 'ignore' });
  process.on('exit', () => end(program));
  return program;
}
function end({ pid }: ChildProcess): void {
  try {
    process.kill(-pid!);
  } catch {} // it has ended by itself
}

async function freePort(): Promise<number> {
  const probe = createServer().listen(0, '127.0.0.1');
  await once(probe, 'listening');
  const { port } = probe.address() as AddressInfo;
  probe.close();
  return port;
}

async function until<T>(look: () => Promise<T>): Promise<T> {
  for (const last = Date.now() + patience; ; await delay(100))
    try {
      return await look();
    } catch (error) {
      if (Date.now() > last) throw error;
    }
}

/** WebDriver BiDi, over a WebSocket. */
async function driveFirefox(port: number): Promise<Driver> {
  const socket = await until(async () => {
    const socket = new WebSocket(`ws://127.0.0.1:${port}/session`);
    await once(socket, 'open');
    return socket;
  });
  const waiting = new Map<number, (answer: Answer) => void>();
  interface Answer {
    readonly id: number;
    readonly type: 'success' | 'error';
    readonly message?: string;
    readonly result: Record<string, never>;
  }
  socket.on('message', (data) => {
    const answer = JSON.parse(String(data)) as Answer;
    waiting.get(answer.id)?.(answer);
  });
  let asked = 0;
  const ask = async (method: string, params: object): Promise<any> => {
    const id = ++asked;
    const answered = new Promise<Answer>((done) => waiting.set(id, done));
    socket.send(JSON.stringify({ id, method, params }));
    const { type, message, result } = await answered;
    if (type === 'error') throw new Error(`${method}: ${message}`);
    return result;
  };
  await ask('session.new', { capabilities: {} });
  const { contexts } = await ask('browsingContext.getTree', {});
  const { context } = contexts[0];
  await ask('browsingContext.setViewport', { context, viewport: window });
  return {
    open: (url) => ask('browsingContext.navigate', { context, url, wait: 'complete' }),
    async run(body, text) {
      const { result, exceptionDetails } = await ask('script.callFunction', {
        functionDeclaration: `async (text) => {${body}}`,
        arguments: [{ type: 'string', value: text }],
        awaitPromise: true,
        target: { context },
      });
      if (exceptionDetails) throw new Error(exceptionDetails.text);
      return result.value;
    },
    act: (actions) => ask('input.performActions', { context, actions }),
  };
}

/** WebDriver, over HTTP. */
async function driveWebKit(port: number): Promise<Driver> {
  const ask = async (path: string, body: object): Promise<any> => {
    const answer = await fetch(`http://127.0.0.1:${port}${path}`, { method: 'POST', body: JSON.stringify(body) });
    const { value } = (await answer.json()) as { readonly value: any };
    if (!answer.ok) throw new Error(`${path}: ${value.message}`);
    return value;
  };
  const { sessionId } = await until(() => ask('/session', { capabilities: {} }));
  const session = `/session/${sessionId}`;
  await ask(`${session}/timeouts`, { script: patience, pageLoad: patience });
  await ask(`${session}/window/rect`, { x: 0, y: 0, ...window });
  return {
    open: (url) => ask(`${session}/url`, { url }),
    run: (body, text) => ask(`${session}/execute/sync`, { script: `return (async (text) => {${body}})(arguments[0])`, args: [text] }),
    act: (actions) => ask(`${session}/actions`, { actions }),
  };
}

const browsers = {
  firefox: {
    start: (port: number, profile: string) =>
      onScreen('firefox-esr', '--remote-debugging-port', `${port}`, '--profile', profile, '--no-remote'),
    drive: driveFirefox,
  },
  webkit: { start: (port: number) => onScreen('WebKitWebDriver', `--port=${port}`), drive: driveWebKit },
};

/** Runs in the page. Without a graphics card, sixty pictures a second would keep three cores busy. */
function drawRarely(): void {
  const { requestAnimationFrame } = globalThis;
  globalThis.requestAnimationFrame = (frame) => Number(setTimeout(() => requestAnimationFrame(frame), 100));
  globalThis.cancelAnimationFrame = clearTimeout;
}

/** Plays the game there as tests do in Chromium, but with real clicks and keys: `await player.click('//spinBtn')`. */
export class ForeignPlayer extends Player {
  static async open(name: keyof typeof browsers, address: string): Promise<ForeignPlayer> {
    findOtherBrowsers();
    const [port, profile] = [await freePort(), mkdtempSync(join(tmpdir(), 'profile-'))];
    const program = browsers[name].start(port, profile);
    const driver = await browsers[name].drive(port);
    await driver.open(address);
    await driver.run(`(${drawRarely})()`, '');
    return new ForeignPlayer(driver, () => {
      end(program);
      rmSync(profile, { recursive: true, force: true });
    });
  }

  private constructor(
    private readonly driver: Driver,
    readonly close: () => void,
  ) {
    super({
      on() {},
      workers: () => [],
      waitForTimeout: delay,
      async evaluate(work: unknown, args: unknown) {
        const answer = await driver.run(`return JSON.stringify({ value: await (${work})(...JSON.parse(text)) })`, JSON.stringify([args]));
        return (JSON.parse(answer) as { value: unknown }).value;
      },
    } as unknown as Page);
  }

  /** Clicks in the middle of what the query finds, with the mouse. */
  async click(query: string): Promise<void> {
    const middle = () =>
      this.page.evaluate(async (query) => {
        const { api, game } = tessaron!;
        const [node] = api.nodes(`(${query})[@touchable]`);
        if (!node) throw new Error(api.obstacles(query));
        const half = { x: node.width / 2, y: node.height / 2 };
        const before = node.toScreen(half);
        for (let frames = 0; frames < 5; frames++) await new Promise(requestAnimationFrame);
        const { x, y } = node.toScreen(half);
        if (Math.hypot(x - before.x, y - before.y) > 4) throw new Error('It still moves.'); // as popups do when they open
        return [(x / game.screen.width) * innerWidth, (y / game.screen.height) * innerHeight] as const;
      }, query);
    const [x, y] = await this.until(`to click ${query}`, middle);
    const actions = [
      { type: 'pointerMove', x: Math.round(x), y: Math.round(y) },
      { type: 'pointerDown', button: 0 },
      { type: 'pause', duration: 50 },
      { type: 'pointerUp', button: 0 },
    ];
    await this.driver.act([{ type: 'pointer', id: 'mouse', parameters: { pointerType: 'mouse' }, actions }]);
  }

  async type(text: string): Promise<void> {
    const actions = [...text].flatMap((value) => ['keyDown', 'keyUp'].map((type) => ({ type, value })));
    await this.driver.act([{ type: 'key', id: 'keys', actions }]);
  }
}
