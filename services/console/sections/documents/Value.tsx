import { GeoPoint, type Stored, Timestamp } from '#wire/values.ts';
import { FormattedTime } from '../../components.tsx';
import { isPicture, isSafeUrl } from './preview.ts';

/** Shows a stored value in readable form. */
export function Value({ name, value }: { name: string; value: Stored }) {
  if (value === '' || (Array.isArray(value) && value.length === 0)) return <code>{JSON.stringify(value)}</code>;
  if (value === null || typeof value === 'boolean') return <code>{String(value)}</code>;
  if (typeof value === 'number') return value;
  if (value instanceof Timestamp) return <FormattedTime time={value.toDate()} />;
  if (value instanceof GeoPoint) return <bdi>{`${value.latitude}, ${value.longitude}`}</bdi>;
  if (typeof value === 'string') {
    if (!isSafeUrl(value)) return <bdi>{value}</bdi>;
    return (
      <a href={value} target="_blank" rel="noreferrer" dir="ltr">
        {isPicture(name, value) ? <img className="picture" src={value} alt={name} loading="lazy" /> : value}
      </a>
    );
  }
  if (Array.isArray(value))
    return (
      <ul className="values">
        {value.map((entry, n) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: rendered only once
          <li key={n}>
            <Value name={name} value={entry} />
          </li>
        ))}
      </ul>
    );
  return <Fields data={value} />;
}

export function Fields({ data }: { data: { [key: string]: Stored } }) {
  return (
    <dl>
      {Object.keys(data)
        .sort()
        .map((key) => (
          <div key={key} className="field">
            <dt>{key}</dt>
            <dd>
              <Value name={key} value={data[key] ?? null} />
            </dd>
          </div>
        ))}
    </dl>
  );
}
