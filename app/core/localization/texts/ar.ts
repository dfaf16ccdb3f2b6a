const files = import.meta.glob<Record<string, string>>('./*.json', { query: '?ar', import: 'default', eager: true });

export default Object.assign({}, ...Object.values(files)) as Record<string, string>;
