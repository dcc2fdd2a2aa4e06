import { segments } from '../../runtime/server/flags.ts';
import { operators } from '../../stand-in/operators.ts';

operators({ on: [segments.MACHINE_UNLOCKED_NOTIFICATION] });
