/*
 * Allows fast spin on each machine in the registry.
 */
import { registry } from '../../../machines/registry.ts';
import { operators } from '../../../stand-in/operators.ts';

operators({ settings: { FAST_SPIN: { enabled: true, allowed: Object.keys(registry).map(Number) } } });
