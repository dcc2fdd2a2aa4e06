import { operators } from '../../stand-in/operators.ts';

operators({ config: { client: { LOOT_BOX_REGULATION_URL: 'https://example.com/random-items' } } });
