import { operators } from '../../stand-in/operators.ts';

operators({ config: { loot_box_regulation: { url: 'https://example.com/random-items' } } });
