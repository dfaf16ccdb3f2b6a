export function LazyScreen({ name }: { name: string }) {
  return <h1>{`Came ${name}`}</h1>;
}
