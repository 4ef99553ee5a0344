import type { PGlite } from '@electric-sql/pglite';

/** Notes in the database until when the demo data has lived. */
export const noteLastMoment = (db: PGlite) =>
  db.exec('create table local_backend.demo as select now() as last_moment');

/**
 * Moves every time forward by the age of the demo data. However old its snapshot is, the newest
 * listing is minutes old and pending offers have their time left.
 */
export const catchUp = (db: PGlite) =>
  db.exec(`
    do $$
    declare
      -- In seconds: days would be stretched where the clocks change for the summer.
      v_age interval := (
        select make_interval(secs => extract(epoch from now() - last_moment)) from local_backend.demo);
      v_update text;
    begin
      -- No triggers: nothing happens to these rows that anybody should hear of.
      set local session_replication_role = replica;
      for v_update in
        select format('update %s set %s', attrelid::regclass,
          string_agg(format('%1$I = %1$I + $1', attname), ', '))
        from pg_attribute
        join pg_class on pg_class.oid = attrelid
        where atttypid = 'timestamptz'::regtype
          and attgenerated = ''
          and relkind = 'r'
          and relnamespace <> 'pg_catalog'::regnamespace
        group by attrelid
      loop
        execute v_update using v_age;
      end loop;
    end
    $$`);
