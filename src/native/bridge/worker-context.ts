/** The first script in each worker on a phone: what `main.ts` gives the game, without all that is drawn or heard. */

// oxlint-disable-next-line import/no-unassigned-import -- all that follows may need it
import '../younger.ts';
import { classes, initCommon, install, newLocation } from './scope.ts';

for (const name of ['window', 'global', 'self']) if (!(name in globalThis)) install({ [name]: globalThis });
install(classes);
initCommon();

const none = { onmessage: null, ononline: null, onoffline: null, onerror: null, importScripts: null, postMessage: null, close: null };
for (const [name, value] of Object.entries({ ...none, name: '', location: { ...newLocation(), search: '' } }))
  if (!Object.hasOwn(globalThis, name)) install({ [name]: value }); // or the app has one that works
