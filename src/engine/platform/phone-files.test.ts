import { afterEach, expect, test, vi } from 'vitest';
import { phoneFiles } from './phone-files.ts';

afterEach(() => void vi.useRealTimers());

test('the host writes words with the first font file that has come', async () => {
  const pen = { fontUrl: '' };
  const canvas = { getContext: () => pen } as unknown as HTMLCanvasElement;
  vi.stubGlobal('document', { createElement: () => canvas });
  const host = {
    preloadResource: (address: string, type: number, done: (status: number) => void) =>
      done(address.startsWith('lost') || (address === 'nunito.ttf' && type !== 5) ? 404 : 200),
  };
  const files = phoneFiles(host as never, canvas);
  for (const address of ['lost.woff', 'list.json', 'nunito.woff', 'lilita.woff']) await files.request(address);
  expect(pen.fontUrl).toBe('nunito.ttf');
});

test('the list of packages is asked for at each start, since it changes in its place', async () => {
  vi.stubGlobal('document', { createElement: () => ({ getContext: () => ({}) }) });
  vi.stubGlobal('fetch', async (address: string) => ({ ok: true, status: 200, blob: async () => new Blob([address]) }));
  const host = {
    preloadResource: (_address: string, _type: number, done: (status: number) => void) => done(200),
    openResource: () => 'old',
  };
  const files = phoneFiles(host as never, { getContext: () => ({}) } as unknown as HTMLCanvasElement);
  const texts = ['https://h/720W/tiny.assets.json', 'https://h/720W/a/1.0/en/package-html5.json'].map(async (address) =>
    (await (await files.request(address)).blob()).text(),
  );
  expect(await Promise.all(texts)).toEqual(['https://h/720W/tiny.assets.json', 'old']);
});

test('a host that never answers holds nobody up for good', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('document', { createElement: () => ({ getContext: () => ({}) }) });
  const files = phoneFiles(
    { preloadResource() {}, openResource() {} } as never,
    { getContext: () => ({}) } as unknown as HTMLCanvasElement,
  );
  const ends = [files.picture('a.webp', () => Promise.reject(new Error('not on phones'))), files.request('b.wbip')].map((end) =>
    end.then(
      ({ status }: { status?: number }) => status,
      () => 'failed',
    ),
  );
  await vi.runAllTimersAsync();
  expect(await Promise.all(ends)).toEqual(['failed', 0]);
});

test.each([
  { answers: [0, 502, 200], asks: 3, gives: '7' },
  { answers: [0, 0, 0], asks: 3, gives: 'Error: a.webp could not be loaded: Request failed, http status code: 0' },
  { answers: [404], asks: 1, gives: 'Error: a.webp could not be loaded: Request failed, http status code: 404' },
])('after $answers the host was asked for a picture $asks times', async ({ answers, asks, gives }) => {
  vi.useFakeTimers();
  const canvas = { getContext: () => ({}) } as unknown as HTMLCanvasElement;
  vi.stubGlobal('document', { createElement: () => canvas });
  let asked = 0;
  const host = {
    preloadResource: (_address: string, _type: number, done: (status: number) => void) => done(answers[asked++]!),
    openResource: () => ({ id: '7', width: 1, height: 1 }),
  };
  const picture = phoneFiles(host as never, canvas).picture('a.webp', () => Promise.reject(new Error('not on phones')));
  const result = picture.then((source) => 'data' in source && source.data, String);
  await vi.runAllTimersAsync();
  expect([await result, asked]).toEqual([gives, asks]);
});
