// How the documents and what belongs to them lie in the database.

/** The keys by which queries look for documents in collections that grow large. */
const lookedUp = {
  campaigns: ['advertiser_uid', 'id'],
  orders: ['user_uid', 'id'],
  users: ['phone_number', 'nafazUserId'],
  districts_v2: ['district_en'],
  elm: ['signature', 'userid'],
};

const lookups = Object.entries(lookedUp)
  .flatMap(([collection, keys]) =>
    keys.map(
      (key) => `CREATE INDEX IF NOT EXISTS documents_${collection}_${key} ON documents
        USING hash ((data -> '${key}')) WHERE collection = '${collection}';`,
    ),
  )
  .join('\n');

export const tables = `
  CREATE TABLE IF NOT EXISTS documents (
    collection text COLLATE "C" NOT NULL,
    id text COLLATE "C" NOT NULL,
    data jsonb NOT NULL,
    PRIMARY KEY (collection, id)
  );
  ${lookups}
  CREATE INDEX IF NOT EXISTS documents_conversations_members_ids ON documents
    USING gin ((data -> 'members_ids') jsonb_path_ops) WHERE collection = 'conversations';
  -- Requests that were done, so that none is done twice.
  CREATE TABLE IF NOT EXISTS answered (request text PRIMARY KEY, at timestamptz NOT NULL DEFAULT now());
  -- What still has to happen by itself after a write.
  CREATE TABLE IF NOT EXISTS waiting (
    id bigserial PRIMARY KEY, trigger text NOT NULL, path text NOT NULL, before jsonb, after jsonb
  );

  -- Stores each change whose document is still as it was, and answers which ones these are, with the runs that follow.
  CREATE OR REPLACE FUNCTION store_changes(changes jsonb) RETURNS TABLE (place int, run text, named text)
  LANGUAGE plpgsql AS $$
  DECLARE
    change jsonb;
  BEGIN
    place := -1;
    FOR change IN SELECT jsonb_array_elements(changes) LOOP
      place := place + 1;
      IF change->>'version' IS NULL THEN
        INSERT INTO documents VALUES (change->>'collection', change->>'id', change->'after') ON CONFLICT DO NOTHING;
      ELSIF change->'after' IS NULL THEN
        DELETE FROM documents
        WHERE collection = change->>'collection' AND id = change->>'id' AND xmin::text = change->>'version';
      ELSE
        UPDATE documents SET data = change->'after'
        WHERE collection = change->>'collection' AND id = change->>'id' AND xmin::text = change->>'version';
      END IF;
      CONTINUE WHEN NOT FOUND;
      RETURN NEXT;
      IF change->'request' IS NOT NULL THEN
        INSERT INTO answered VALUES (change->>'request');
      END IF;
      IF change->'triggers' IS NOT NULL THEN
        RETURN QUERY INSERT INTO waiting (trigger, path, before, after)
          SELECT trigger, change->>'path', change->'before', change->'after'
          FROM jsonb_array_elements_text(change->'triggers') AS trigger
          RETURNING place, waiting.id::text, waiting.trigger;
      END IF;
    END LOOP;
  END $$;
`;

/** Nobody asks again after a day. */
export const forgetOldRequests = "DELETE FROM answered WHERE at < now() - interval '1 day'";
