-- What the beginning of a word, or two, stands for when people write it alone.
create function private.long_form(p_word text) returns text
language sql immutable parallel safe set search_path = ''
return '{
  "auto": "automovil",
  "bici": "bicicleta",
  "cel": "celular",
  "celu": "celular",
  "compu": "computadora",
  "depa": "departamento",
  "lap": "laptop",
  "micro": "microondas",
  "moto": "motocicleta",
  "peli": "pelicula",
  "play": "playstation",
  "refri": "refrigerador",
  "tele": "televis"
}'::jsonb ->> rtrim(p_word, 's');

-- The words of a search, the rarest, longest one first, each as a row of patterns for private.has_words.
-- A word matches from the start of a word, or joined to the word typed before it ("play station"); for a
-- plural its singulars match too. As whole words they also have their plurals and what they are short for.
create function private.search_patterns(p_query text, p_as_whole_words boolean default false) returns text[]
language plpgsql immutable parallel safe
set search_path = ''
as $$
declare
  v_query text := left(p_query, 200);
  -- What is split here, as in "64gb" or "mini-split", stays one phrase.
  v_words text[] := array_remove(array(
    select btrim(private.search_words(typed))
    from unnest(string_to_array(private.norm(private.replace_symbols(v_query, ' ')), ' ')) as typed
  ), '');
  v_telling_words text[] := array(
    select word
    from unnest(v_words) as word
    where word <> all ('{para,de,del,con,y,el,la,los,las,en}')
  );
begin
  -- Nothing but punctuation and symbols is looked for as it is: without words everything would match.
  v_words := coalesce(nullif(v_telling_words, '{}'), nullif(v_words, '{}'), string_to_array(private.norm(v_query), ' '));
  return coalesce((
    select array_agg(
      array[
        '% ' || word || case when p_as_whole_words then ' %' else '%' end,
        '% ' || case when is_plural then left(word, -1) when p_as_whole_words then word || 's' end || ' %',
        '% ' || case
          when is_plural and word like '%ces' then left(word, -3) || 'z'
          when is_plural and word like '%es' then left(word, -2)
          when p_as_whole_words and not is_plural then word || 'es'
        end || ' %',
        '% ' || case
          when word like '% %' then replace(word, ' ', '')
          when p_as_whole_words then private.long_form(word)
        end || '%',
        case when p_as_whole_words then '% ' || former || word || ' %' else '%' || former || word || '%' end,
        case when p_as_whole_words then '% ' || word || next || ' %' end
      ]
      order by char_length(word) desc, word
    )
    from (
      select word, word ~ '...s$' as is_plural, lag(word) over typed as former, lead(word) over typed as next
      from unnest(v_words[1:8]) with ordinality as words (raw, position),
        regexp_replace(raw, '([\\%_])', '\\\1', 'g') as word
      window typed as (order by position)
    ) as words
  ), '{}');
end
$$;

-- Whether one pattern of each row occurs in a text.
-- No search_path: with one it isn't inlined, and among 30,000 listings a search for a word takes 980 ms instead of 17.
create function private.has_words(p_text text, p_patterns text[]) returns boolean
language sql immutable parallel safe
return (p_patterns[1][1] is null
    or p_text like p_patterns[1][1] or p_text like p_patterns[1][2] or p_text like p_patterns[1][3]
    or p_text like p_patterns[1][4] or p_text like p_patterns[1][5] or p_text like p_patterns[1][6])
  and (p_patterns[2][1] is null or p_text like any (p_patterns[2:2]))
  and (p_patterns[3][1] is null or p_text like any (p_patterns[3:3]))
  and (p_patterns[4][1] is null or p_text like any (p_patterns[4:4]))
  and (p_patterns[5][1] is null or p_text like any (p_patterns[5:5]))
  and (p_patterns[6][1] is null or p_text like any (p_patterns[6:6]))
  and (p_patterns[7][1] is null or p_text like any (p_patterns[7:7]))
  and (p_patterns[8][1] is null or p_text like any (p_patterns[8:8]));

-- What alerts look for, worked out once: a saved search never changes its query.
create table private.saved_search_patterns (
  search_id uuid   primary key references public.saved_searches on delete cascade,
  patterns  text[] not null
);

create function private.store_search_patterns() returns trigger
language plpgsql security definer
set search_path = ''
as $$
begin
  insert into private.saved_search_patterns
  values (new.id, private.search_patterns(new.query, p_as_whole_words => true));
  return null;
end
$$;

create trigger store_search_patterns after insert on public.saved_searches
  for each row execute function private.store_search_patterns();
