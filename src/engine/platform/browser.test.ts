import { expect, test } from 'vitest';
import { detectBrowser } from './browser.ts';

const webKit = 'AppleWebKit/537.36 (KHTML, like Gecko)';
test.each([
  [`Mozilla/5.0 (X11) ${webKit} Chrome/126.0.1 Safari/537.36`, 'Chrome 126.0.1 (126)'],
  [`Mozilla/5.0 (X11) ${webKit} Chrome/126.0.1 Safari/537.36 Edg/125.0`, 'Microsoft Edge 125.0 (125)'],
  ['Mozilla/5.0 (Windows NT 10.0; Trident/7.0; rv:11.0) like Gecko', 'Microsoft Internet Explorer 11.0 (11)'],
  [`Mozilla/5.0 (iPhone) ${webKit} Version/17.4 Mobile/15E148 Safari/604.1`, 'Safari 17.4 (17)'],
  ['Mozilla/5.0 (X11) Surfer/12.1;beta', 'Surfer 12.1 (12)'],
  ['Mozilla/5.0 1.0/x', 'App 4.5 (4)'],
  ['Mozilla/5.0 (X11)', 'None  ()'],
])('%s is %s', (userAgent, seen) => {
  const { browserName, browserVersion, browserMajorVersion } = detectBrowser({ userAgent, appName: 'App', appVersion: '4.5 (X11)' });
  expect(`${browserName} ${browserVersion} (${browserMajorVersion})`).toBe(seen);
});
