-- Words that tell nothing of a thing for sale. They count only when nothing else was typed. Without accents, so
-- that "unas" would also be "uñas".
create function private.is_filler(p_word text) returns boolean
language sql immutable parallel safe set search_path = ''
return p_word = any ('{
  para, de, del, con, y, and, el, la, los, las, en, por, un, una, unos,
  vendo, venta, compro, busco, precio,
  usado, usada, usados, usadas,
  seminuevo, seminueva, seminuevos, seminuevas,
  barato, barata, baratos, baratas,
  economico, economica, economicos, economicas,
  used, cheap, for, sale
}');

-- Emojis, bullets and the like.
create function private.replace_symbols(p_text text, p_by text) returns text
language sql immutable parallel safe set search_path = ''
return regexp_replace(
  p_text, '([\u00a1-\u00bf\u200d\u2010-\u2bff\ufe0f\U0001f000-\U0001ffff]+)', p_by, 'g');

-- Normal text, each word between two spaces. Apostrophes vanish and so does the comma of "12,000"; points stay
-- between digits, and letters after a number are a word of their own.
create function private.search_words(p_text text) returns text
language sql immutable parallel safe set search_path = ''
return regexp_replace(
  ' ' || regexp_replace(
    private.replace_symbols(translate(private.norm(p_text), '''´`', ''), ' \1 '),
    '(?<=[0-9]),(?=[0-9]{3}(?![0-9]))', '', 'g') || ' ',
  '( |[!-,/:-@\[-`{-~-]|(?<![0-9])[.]|[.](?![0-9]))+|(?<=[0-9])(?=[a-z])', ' ', 'g');

-- Names of one thing stand between two commas, in the singular. "Play" and "micro" are many things, but "plays" and
-- "micros" are not.
create function private.common_names() returns text[]
language sql immutable parallel safe set search_path = ''
return '{
  automovil auto carro coche vehiculo vehicle,
  motocicleta moto,
  bicicleta bici bike,
  volkswagen vw,
  television televisor tele tv,
  celular cel celu cellphone telefono,
  computadora compu,
  laptop lap,
  reloj watch,
  playstation plays,
  playstation4 play4 ps4,
  playstation5 play5 ps5,
  refrigerador refri,
  microonda micros,
  sofa couch,
  departamento depa,
  bolsa purse,
  pelicula peli,
  vinilo vinil
}'::text[];

-- The first name of each thing that some words name, in either number: listings hold it, and searches look for it.
-- Of names with a number they hold all, so that "ps 5" also finds a "Play 5". "Moto G54" is a phone.
create function private.named_things(p_words text) returns text
language sql immutable parallel safe set search_path = ''
begin atomic
  select string_agg(coalesce(substring(names, '.*[0-9].*'), split_part(names, ' ', 1)), ' ')
  from unnest(private.common_names()) as names
  where string_to_array(names, ' ') && (
    select string_to_array(words || replace(words, 's ', ' ') || replace(words, 'es ', ' '), ' ')
    from regexp_replace(p_words, ' moto (g|e|edge)[0-9]*(?= )', '', 'g') as words
  );
end;

create function private.findable_words(p_text text) returns text
language sql immutable parallel safe set search_path = ''
return (select concat(words, private.named_things(words) || ' ') from private.search_words(p_text) as words);

-- What one word calls a kind of thing: "Autos", but not "Refrigeradores y estufas".
alter table public.subcategories add column kind_words text not null generated always as (
  private.findable_words(regexp_replace(name_es || E'\n' || coalesce(name_en, ''), '.* .*', '', 'gn'))
) stored;

-- How people also type the words of a title in normal text. Each two in one: "rayban", "iphone13", and "wh1000xm4",
-- which is looked for as "wh1000 xm4". "Play Station 5" in one, which has other names. The size of a tyre with and
-- without its R: "205/55 R16", "205/55/16".
create function private.other_spellings(p_title text) returns text
language sql immutable parallel safe set search_path = ''
begin atomic
  select concat_ws(' ',
    string_agg(concat_ws(' ',
      word || next,
      case
        when next ~ '[0-9]$' then after_next
        when word || next = 'playstation' then 'playstation' || after_next
      end), ' '),
    regexp_replace(
      substring(private.search_words(p_title), ' [0-9]{3} [0-9]{2} r?[0-9]{2} '), '(.*) r?(..) ', '\1 \2\1 r\2'))
  from (
    select
      word,
      lead(word) over (order by position) as next,
      lead(word, 2) over (order by position) as after_next
    from string_to_table(btrim(private.search_words(p_title)), ' ') with ordinality as words (word, position)
  ) as neighbours
  where word ~ '[a-z]$'
    and not private.is_filler(word)
    and (not private.is_filler(next) or p_title like concat('%', word, '-', next, '%'));  -- "Joy-Con"
end;

-- The words of a search, each as a row of patterns for private.has_words: the rarest, longest one first, or where
-- whole words are looked for, in their order.
-- A word matches from the start of a word, or joined to the word typed before it ("play station"); its other
-- number and other names of the same thing match too.
create function private.search_patterns(p_query text, p_as_whole_words boolean default false) returns text[]
language plpgsql immutable parallel safe
set search_path = ''
set plan_cache_mode = force_generic_plan  -- see private.listing_cards
as $$
declare
  -- Without its accent "uña" would be "una".
  v_query text := regexp_replace(left(p_query, 200), '\mu[ñÑ]a\M', 'uñas', 'gi');
  -- What is split here, as in "64gb" or "mini-split", stays one phrase. "Segunda mano" is a filler of two words.
  v_words text[] := array_remove(array(
    select btrim(private.search_words(typed))
    from string_to_table(
      regexp_replace(private.norm(private.replace_symbols(v_query, ' ')), '\msegunda mano\M', 'usado', 'g'), ' ') as typed
  ), '');
  -- A "PS5" is also a "playstation5". Where whole words are looked for, each of "play station 5" stands for that.
  v_console text[] := string_to_array(substring(array_to_string(v_words, ','), '\mplay,station,[0-9]+'), ',');
  v_has_only_fillers boolean;
begin
  -- Nothing but punctuation and symbols is looked for as it is: without words everything would match.
  if v_words = '{}' then
    v_words := string_to_array(regexp_replace(private.norm(v_query), '([\\%_])', '\\\1', 'g'), ' ');
  end if;
  v_has_only_fillers := (select bool_and(private.is_filler(word)) from unnest(v_words) as word);
  return coalesce((
    select array_agg(
      array[
        '% ' || word || case when p_as_whole_words then ' %' else '%' end,
        '% ' || coalesce(singular, case when p_as_whole_words then word || 's' end) || ' %',
        '% ' || case
          when p_as_whole_words and word = any (v_console) then array_to_string(v_console, '')
          when singular like '%ce' then left(singular, -2) || 'z'
          when singular like '%e' then left(singular, -1)
          when word like '%z' then left(word, -1) || 'ces'
          when p_as_whole_words and singular is null then word || 'es'
        end || ' %',
        -- Numbers are never joined: "1/2" is not 12. And "a/c" is "ac", but not any word that begins so.
        '% ' || case
          when word ~ '[a-z] ' then regexp_replace(replace(word, ' ', ''), '^.{1,3}$', '\& ')
          -- Whoever types "pantalla" means televisions too, but a listing that says so may be for a phone.
          else nullif(
            private.named_things(concat(' ', word, ' ', word, 's ', case when word ~ '^pantallas?$' then 'tv ' end)),
            coalesce(singular, word)) || ' '
        end || '%',
        case
          when p_as_whole_words or private.is_filler(former) then '% ' || former || word || ' %'
          else '%' || former || coalesce(singular, word) || '%'
        end,
        case when p_as_whole_words then '% ' || word || next || ' %' end
      ]
      order by case when p_as_whole_words then position else -char_length(word) end, word
    )
    from (
      select position, word, v_words[position - 1] as former, v_words[position + 1] as next,
        -- "Uñas": without accents, one of them is any "una".
        case when word ~ '...s$' and word <> 'unas' then left(word, -1) end as singular
      from unnest(v_words) with ordinality as typed (word, position)
      where v_has_only_fillers or not private.is_filler(word)
      order by position
      limit 8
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

-- How the words of some texts or patterns begin, each once. Not whole words: "mini-split" also stands for "minisplits".
create function private.word_beginnings(p_texts text[]) returns text[]
language sql immutable parallel safe set search_path = ''
return array(
  select distinct left(word, 4)
  from unnest(p_texts) as text, string_to_table(replace(text, '%', ''), ' ') as word
  where word <> ''
);

-- What alerts look for, worked out once: a saved search never changes its query. A listing fits only searches
-- whose first word begins like one of its own, or that have no words. The index finds these few. With fastupdate it
-- would first read all searches added lately, and publishing take up to five times as long.
create table private.saved_search_patterns (
  search_id  uuid   primary key references public.saved_searches on delete cascade,
  patterns   text[] not null,
  beginnings text[] generated always as (private.word_beginnings(patterns[1:1])) stored
);
create index on private.saved_search_patterns using gin (beginnings) with (fastupdate = off);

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
