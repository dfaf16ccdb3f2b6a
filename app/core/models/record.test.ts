import { describe, expect, test } from 'vitest';
import { GeoPoint, type StoredMap, Timestamp } from '#wire/values.ts';
import {
  boolean,
  lenientNumber,
  map,
  nestedList,
  oneOf,
  searchPoint,
  searchTimestamp,
  text,
  texts,
  transient,
} from './fields.ts';
import { record } from './record.ts';

class Room extends record({ name: text('name'), size: lenientNumber('size') }) {}

class House extends record({
  id: text('id'),
  kind: oneOf('kind', ['villa', 'flat']),
  note: text('note').or(''),
  isPaid: boolean('is_paid').startsAs(false),
  seen: lenientNumber('seen_count').readsAs(1).readOnly(),
  place: searchPoint('place'),
  built: searchTimestamp('built'),
  pictures: texts('pictures').readsAs([]),
  more: map('more'),
  rooms: nestedList('rooms', () => Room).or([]),
  pickedFiles: transient<string[]>(() => []),
}) {
  get isLarge(): boolean {
    return this.rooms.length > 3;
  }
}

const stored: StoredMap = {
  id: 'h1',
  kind: 'villa',
  note: 'by the sea',
  is_paid: true,
  place: new GeoPoint(24.7, 46.6),
  built: new Timestamp(5, 7),
  pictures: ['a', 'b'],
  more: { deep: { list: [1, null] } },
  rooms: [{ name: 'hall', size: 20 }],
};

describe('record()', () => {
  test('reads and writes a document without changing its values or the order of its keys', () => {
    const house = House.fromMap(stored);
    expect(house.toMap()).toEqual(stored);
    expect(Object.keys(house.toMap())).toEqual(Object.keys(stored));
    expect(house.rooms[0]).toBeInstanceOf(Room);
    expect(house.isLarge).toBe(false);
  });

  test('applies the defaults for new records, for reading and for writing', () => {
    const read = House.fromMap({ kind: 'Villa', seen_count: null });
    expect([read.kind, read.note, read.isPaid, read.seen, read.pictures]).toEqual([undefined, '', undefined, 1, []]);
    const made = new House({ id: 'x' });
    expect([made.isPaid, made.pickedFiles, made.pictures]).toEqual([false, [], undefined]);
    expect(made.toMap()).toMatchObject({ kind: null, note: '', is_paid: false, pictures: null, rooms: [] });
    expect(made.toMap()).not.toHaveProperty('seen_count');
    expect(House.fromMap(undefined)).toBeUndefined();
  });

  test('reads the dates and points of search hits, and rejects invalid values', () => {
    const hit = House.fromMap({
      built: { _seconds: 0, _nanoseconds: 0 },
      place: { _latitude: '24.7', _longitude: 46.6 },
    });
    expect([hit.built, hit.place]).toEqual([new Timestamp(0), new GeoPoint(24.7, 46.6)]);
    expect(House.fromMap({ place: { _latitude: 'north', _longitude: 46.6 } }).place).toBeUndefined();
    expect(() => House.fromMap({ built: { _seconds: 0, _nanoseconds: 1e9 } })).toThrow('"built" is not a date');
    expect(() => House.fromMap({ pictures: [1] })).toThrow('"pictures"');
  });

  test('creates deep copies and reports which keys changed since reading', () => {
    const house = House.fromMap(stored);
    const copy = house.copy({ note: 'sold', kind: undefined });
    Object.assign(copy.rooms[0] as Room, { size: 25 });
    expect(house.rooms[0]?.size).toBe(20);
    expect(house.changes()).toEqual({});
    expect(copy.changes()).toEqual({ kind: null, note: 'sold', rooms: [{ name: 'hall', size: 25 }] });
    copy.markStored();
    expect(copy.changes()).toEqual({});
    expect(new House({ id: 'new' }).changes()).toEqual({ id: 'new', note: '', is_paid: false, rooms: [] });
  });
});
