import { operators } from '../../stand-in/operators.ts';
import { segments } from '../../runtime/server/flags.ts';

operators({ on: [segments.MACHINE_UNLOCKED_NOTIFICATION] });
