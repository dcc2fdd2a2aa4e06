import { operators } from '../../../stand-in/operators.ts';

operators({ config: { links: { log_viewer: 'https://logs.mirabond.example' } } });
