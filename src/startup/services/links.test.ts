import { beforeEach, expect, test, vi } from 'vitest';
import type { Market } from '../../native/editions.ts';
import { StorageStub } from '../../runtime/base/storage-stub.ts';

beforeEach(() => {
  vi.resetModules();
  vi.stubGlobal('localStorage', new StorageStub());
  vi.stubGlobal('document', new EventTarget());
  vi.spyOn(console, 'warn').mockReturnValue();
  return () => vi.unstubAllGlobals();
});

test.each<{ readonly market?: Market; readonly link: string; readonly known: string }>([
  { link: 'glimmerbay://?gameid=12', known: 'glimmerbay://?gameid=12' },
  { link: 'glimmerbay://epayments?id=7', known: 'glimmerbay://?epayments=true&id=7' },
  { link: 'https://x/payment-return?id=7', known: 'https://x/payment-return?id=7' },
  { link: 'https://x/payment-return?id=7', known: 'https://x/?payment-return=true&id=7', market: 'appstore' },
  { link: 'https://x/?deep_link_value=cap%253Dabc&b=1', known: 'https://x/?deep_link_value=cap%3Dabc&b=1' },
  { link: 'https://x/?deep_link_value=cap%3Dabc', known: 'https://x/?deep_link_value=cap%3Dabc' },
  { link: 'https://x/?deep_link_value=%E0%A4%A', known: 'https://x/?deep_link_value=%E0%A4%A' },
  { link: '<options messageType=gift id=7>', known: 'messageType=gift', market: 'microsoftstore' },
])('$link leads to $known', async ({ market = 'googleplay', link, known }) => {
  vi.stubGlobal('app_vars', { earlyPreloaderEnv: JSON.stringify({ market }) });
  const { openLink } = await import('./links.ts');
  openLink(link);
  expect(app_vars.deeplinksUrl).toBe(known);
});

test.each([
  { data: { deep_link_value: 'gameid', deep_link_sub1: '123' }, opens: ['glimmerbay://?gameid=123'] },
  {
    data: { deep_link_value: 'x', deep_link_sub1: 'a', deep_link_sub2: 'b', deep_link_sub3: 'c' },
    opens: ['glimmerbay://?x=a&b=c'],
  },
  { data: { deep_link_value: 'x', deep_link_sub1: 'a', deep_link_sub2: '', deep_link_sub3: 'c' }, opens: ['glimmerbay://?x=a'] },
  { data: { deep_link_value: 'x' }, opens: [] },
])('an advertisement with $data opens $opens', async ({ data, opens }) => {
  const opened: string[] = [];
  vi.stubGlobal('app_vars', {});
  vi.stubGlobal('plugins', { app: { open: (link: string) => opened.push(link) } });
  const { openAttributedLink } = await import('./attribution.ts');
  openAttributedLink({ status: 'success', data });
  expect(opened).toEqual(opens);
});
