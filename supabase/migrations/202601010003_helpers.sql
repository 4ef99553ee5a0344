-- Helpers and server tables live in a schema that the data API does not expose.
create schema private;
grant usage on schema private to anon, authenticated;

-- Every limit and span of time that may be tuned. An unknown name raises.
create function private.setting(p_name text) returns int
language plpgsql immutable
set search_path = ''
as $$
begin
  case p_name
    when 'rows_added_at_once'     then return 100;
    when 'rows_deleted_at_once'   then return 1000;
    when 'saved_drafts'           then return 20;
    when 'draft_rows'             then return 60;
    when 'drafts_a_day'           then return 500;
    when 'publications'           then return 10;
    when 'publication_seconds'    then return 600;
    when 'bumps_a_day'            then return 5;
    when 'saved_searches'         then return 20;
    when 'people_told_at_once'    then return 50;
    when 'exports_a_day'          then return 3;
    when 'passwords_an_hour'      then return 5;
    when 'messages_a_minute'      then return 30;
    when 'conversations_an_hour'  then return 30;
    when 'offers_an_hour'         then return 30;
    when 'offer_hours'            then return 48;
    when 'follows_an_hour'        then return 100;
    when 'reports_a_day'          then return 30;
    when 'appeals_a_day'          then return 5;
    when 'uploads_an_hour'        then return 300;
    when 'image_searches_an_hour' then return 30;
    when 'ai_calls_an_hour'       then return 60;
    when 'place_calls_an_hour'    then return 300;
    when 'username_days'          then return 30;
    when 'deleted_listing_days'   then return 30;
    when 'history_rows'           then return 500;
    when 'push_tokens'            then return 10;
    when 'presence_clients'       then return 10;
    when 'presence_seconds'       then return 90;
    when 'feed_runs'              then return 100000;
  end case;
end
$$;

-- Text as it is searched: no accents, no capitals, single spaces.
create function private.norm(p_text text) returns text
language sql immutable parallel safe set search_path = ''
return btrim(regexp_replace(
  lower(extensions.unaccent('extensions.unaccent'::regdictionary, p_text)), '\s+', ' ', 'g'));

-- Whether anything of a text can be seen: not only spaces, fillers and marks without width.
create function private.is_visible(p_text text) returns boolean
language sql immutable parallel safe set search_path = ''
return p_text ~ '[^\u0001-\u0020\u007f-\u00a0\u00ad\u034f\u115f\u1160\u1680\u180e\u2000-\u200f\u2028-\u202f\u205f-\u206f\u2800\u3000\u3164\ufe00-\ufe0f\ufeff\uffa0]';

-- For names and titles. Marks that turn the writing direction would turn the sentence around them too.
create function private.without_turns(p_text text) returns text
language sql immutable parallel safe set search_path = ''
return regexp_replace(p_text, '[\u202a-\u202e\u2066-\u2069]', '', 'g');

-- No search_path: with one it isn't inlined, and among 30,000 listings a search within 30 km takes 173 ms instead of 13.
create function private.distance_m(lat1 float8, lng1 float8, lat2 float8, lng2 float8) returns float8
language sql immutable parallel safe
return case when lat1 + lng1 + lat2 + lng2 is not null then
  12742017.6 * asin(least(1, sqrt(
    power(sin(radians(lat2 - lat1) / 2), 2)
    + cos(radians(lat1)) * cos(radians(lat2)) * power(sin(radians(lng2 - lng1) / 2), 2))))
end;

-- Stored positions go through here: with a value like 1e-320, other people's distances would underflow.
create function private.round_degrees(p_degrees float8) returns float8
language sql immutable parallel safe set search_path = ''
return round(p_degrees::numeric, 7)::float8;

-- A stored picture's path: a folder of ours and a new id, nothing else.
create function private.is_photo_path(p_path text, p_folder text) returns boolean
language sql immutable parallel safe set search_path = ''
return starts_with(p_path, p_folder)
  and substr(p_path, length(p_folder) + 1) ~ '^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}\.jpg$';

-- A photo's width or height; what no photo can have counts as unknown.
create function private.pixels_or_null(p_pixels int) returns int
language sql immutable parallel safe set search_path = ''
return case when p_pixels > 0 then p_pixels end;

-- Ids that come from a device may be any text.
create function private.uuid_or_null(p_text text) returns uuid
language sql immutable parallel safe set search_path = ''
return case
  when p_text ~* '^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$' then p_text::uuid
end;

-- Deleting an account locks rows all over the database, in no order that other writes could keep to.
-- So it takes turns with them: each write begins here, and finds the account either whole or gone.
create function private.wait_for_account_deletion() returns void
language plpgsql volatile
set search_path = ''
as $$
begin
  if not current_setting('transaction_read_only')::boolean then
    perform pg_advisory_xact_lock_shared(hashtextextended('account deletion', 0));
  end if;
end
$$;

-- The first step of a procedure, before it locks anything.
create function private.require_caller() returns uuid
language plpgsql volatile
set search_path = ''
as $$
begin
  if auth.uid() is null then
    raise exception 'not_authenticated';
  end if;
  perform private.wait_for_account_deletion();
  return auth.uid();
end
$$;

-- Serialises what one user, or one pair, does at once.
create function private.lock_key(p_key text) returns void
language sql volatile set search_path = ''
begin atomic
  select pg_advisory_xact_lock(hashtextextended(p_key, 0));
end;

grant execute on function private.is_photo_path(text, text) to anon, authenticated;
