import { beforeAll, expect, test } from 'vitest';
import { servicesForTests, uniqueId } from '#testing/services.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Service } from '../models/Service.ts';
import { ServicesRepo } from './ServicesRepo.ts';

const repo = ServicesRepo.instance;
const idPrefix = uniqueId('service');
const group = `${idPrefix}group`;

const catalogue: Record<string, StoredMap> = {
  group: { code: `${idPrefix}20`, parent_id: null, priority: 3, deleted: false },
  photography: { code: '1000', parent_id: null, priority: 9, deleted: false },
  former: { code: `${idPrefix}21`, parent_id: null, priority: 6, deleted: true },
  first: { code: `${idPrefix}22`, parent_id: group, priority: 1, deleted: false },
  second: { code: `${idPrefix}23`, parent_id: group, priority: 5 },
  third: { code: `${idPrefix}23`, parent_id: group, deleted: null },
  withdrawn: { code: `${idPrefix}24`, parent_id: group, priority: 4, deleted: true },
  unreadable: { code: `${idPrefix}25`, parent_id: group, name_ar: 7 },
};

beforeAll(async () => {
  const { documents } = await servicesForTests();
  const writes = Object.entries(catalogue).map(([id, data]) => ({ path: `services/${idPrefix}${id}`, data }));
  await documents.write(...writes.map((write) => ({ kind: 'replace' as const, ...write })));
});

/** Ignores services that other tests have created. */
const namesOf = (services: Service[]) =>
  services.flatMap(({ id }) => (id?.startsWith(idPrefix) ? [id.slice(idPrefix.length)] : []));

test.each<[list: string, ask: () => Promise<Service[]>, found: string[]]>([
  ['all groups', () => repo.getParentServices(), ['photography', 'former', 'group']],
  ['active groups', () => repo.getActiveParentService(), ['photography', 'group']],
  ['all services of a group', () => repo.getServicesForParentService(group), ['second', 'withdrawn', 'first', 'third']],
  ['active services of a group', () => repo.getSubServices(group), ['second', 'first', 'third']],
  ['services that can be ordered', () => repo.getServices(), ['photography', 'second', 'first', 'third']],
  [
    'all groups and services',
    () => repo.getAllServices(),
    ['photography', 'former', 'second', 'withdrawn', 'group', 'first', 'third'],
  ],
])('returns %s by descending priority', async (_, ask, found) => {
  expect(namesOf(await ask())).toEqual(found);
});

test('several services can share a code, and a code can have none', async () => {
  expect(namesOf(await repo.getServiceByCode(`${idPrefix}23`)).toSorted()).toEqual(['second', 'third']);
  expect(await repo.getServiceByCode(`${idPrefix}99`)).toEqual([]);
});
