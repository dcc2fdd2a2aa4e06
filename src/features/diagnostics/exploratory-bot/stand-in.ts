import { operators } from '../../../stand-in/operators.ts';

operators({ off: ['ExploratoryBot'] });
