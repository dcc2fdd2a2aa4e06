import { host, type Intent } from '../api.ts';
import { CustomEvent } from './events.ts';
import { install } from './scope.ts';

/** What automated tests put into the link that starts the app. They work in debug builds. */
const testKeys = {
  'automation-server': 'uiTestServerHost',
  userName: 'uiTestUserName',
  destination: 'uiTestDestination',
  'stage-config-url': 'uiTestStageConfigUrl',
} as const;

/** The app was opened by a link or a notification, at its start or while it runs. */
export function initOnIntent(): void {
  install({
    __onIntent(given: Intent | string) {
      const intent = typeof given === 'string' ? read(given) : given;
      const dict = (intent.dict = { ...intent.dict, ...queryOf(intent.dataString) });
      app_vars.intentParams ??= intent;
      if (host.__isDebugBuild())
        for (const [key, place] of Object.entries(testKeys)) if (dict[key] !== undefined) localStorage.setItem(place, dict[key]);
      const events = dict['collect-eventstream'];
      if (events !== undefined) app_vars.collectEventStream = events;
      document.dispatchEvent(new CustomEvent('intentParamsReceived', { detail: intent }) as never);
    },
  });
}

function read(text: string): Intent {
  try {
    return JSON.parse(text);
  } catch (error) {
    host.log('Unable to parse intent data', error);
    return {};
  }
}

/** A pair that is empty, or can't be read, counts as not there: anybody can write a link. */
function queryOf(link: unknown): Record<string, string> {
  const query = typeof link === 'string' && link.includes('?') ? link.slice(link.indexOf('?') + 1) : '';
  const pairs = query.split('&').flatMap((pair) => {
    const [key, value, ...more] = pair.split('=');
    if (!key || !value || more.length > 0) return [];
    try {
      return [[decodeURIComponent(key), decodeURIComponent(value)]];
    } catch {
      return [];
    }
  });
  return Object.fromEntries(pairs);
}
