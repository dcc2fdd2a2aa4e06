import { machineScreen } from '../../src/machine/open.ts';
import { loadMachine } from '../../src/machines/registry.ts';
import { guest } from '../guest.ts';

/** Opens a machine at once: `/?screen=machine&id=664`. */
const id = Number(new URLSearchParams(location.search).get('id') ?? 7);
await machineScreen(await guest(), await loadMachine(id));
