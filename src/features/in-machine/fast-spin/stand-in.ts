import { registry } from '../../../machines/registry.ts';
import { operators } from '../../../stand-in/operators.ts';

/** The allowed machines have fast spin while it is enabled, the forced ones always, the excluded ones never. */
operators({ settings: { FAST_SPIN: { enabled: true, allowed: Object.keys(registry).map(Number), forceEnabled: [], excluded: [] } } });
