import { PointerEventType, type HostCallbacks } from '../../src/host/api.ts';
import { link } from './calls.ts';
import type { Start } from './host.ts';
import type { SoundCall } from './sounds.ts';

/** What the host wants of the page: all that a worker has not. */
export interface Page {
  keep(key: string, value?: string): void;
  sound(player: number, call: SoundCall, value?: unknown): void;
  showInput(type: string): void;
  hideInput(): void;
  openWebView(page: string, initData: string): void;
  closeWebView(): void;
  setWebViewVisibility(isVisible: boolean): void;
  failed(why: string): void;
  reload(): void;
}
type Host = HostCallbacks & { start(canvas: OffscreenCanvas, start: Start): void; soundEnded(player: number): void; backPressed(): void };

const prefix = 'phone:';
const query = new URLSearchParams(location.search);
const canvas = document.querySelector('canvas')!;
canvas.width = innerWidth * devicePixelRatio;
canvas.height = innerHeight * devicePixelRatio;

const page: Page = {
  keep(key, value) {
    if (value === undefined) localStorage.removeItem(prefix + key);
    else localStorage.setItem(prefix + key, value);
  },
  sound() {},
  showInput() {},
  hideInput() {},
  openWebView() {},
  closeWebView() {},
  setWebViewVisibility() {},
  failed: (why) => document.body.append(why),
  reload: () => location.reload(),
};
const worker = new Worker(new URL('./host.ts', import.meta.url), { type: 'module', name: 'phone' });
const host = link<Host>(worker as never, (name) => page[name as keyof Page]);
host.start(canvas.transferControlToOffscreen(), {
  script: query.get('script') ?? 'game',
  query: location.search,
  kept: Object.entries(localStorage).flatMap(([key, value]) =>
    key.startsWith(prefix) ? [[key.slice(prefix.length), value as string]] : [],
  ),
  facts: { __platform: navigator.platform, __userAgent: navigator.userAgent, isDebugBuild: true },
});

const touch = (type: PointerEventType) => (event: PointerEvent) => {
  const { left, top, width } = canvas.getBoundingClientRect();
  const scale = canvas.width / width;
  host.__nativeMouseEvent(type, (event.clientX - left) * scale, (event.clientY - top) * scale, event.pointerId);
};
canvas.addEventListener('pointerdown', touch(PointerEventType.PRESS));
canvas.addEventListener('pointermove', touch(PointerEventType.MOVE));
canvas.addEventListener('pointerup', touch(PointerEventType.RELEASE));
