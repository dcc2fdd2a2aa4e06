export default import.meta.glob<Record<string, string>>('../**/texts.de.json', { import: 'default', eager: true });
