import { operators } from '../../../stand-in/operators.ts';

operators({ config: { client: { LINKS_LOG_VIEWER: 'https://logs.mirabond.example' } } });
