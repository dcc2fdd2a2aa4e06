export default import.meta.glob<Record<string, string>>('../**/texts.en.json', { import: 'default', eager: true });
