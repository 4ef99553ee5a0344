create table public.review_tags (
  id         int primary key check (id > 0),
  slug       text not null unique,
  name_es    text not null,
  name_en    text not null,
  applies_to text not null check (applies_to in ('buyer', 'seller', 'both')), -- role of the person rated
  sentiment  text,
  sort_order int not null
);
alter table public.review_tags enable row level security;
grant select on public.review_tags to anon, authenticated;
create policy "everybody reads review tags" on public.review_tags
  for select to anon, authenticated using (true);

-- Hidden until both sides of the sale have rated each other.
create table public.listing_reviews (
  id                  uuid primary key default gen_random_uuid(),
  sale_id             uuid not null references public.listing_sales on delete cascade,
  listing_id          uuid not null references public.listings on delete cascade,
  reviewer_id         uuid not null references public.profiles on delete cascade,
  reviewee_id         uuid not null references public.profiles on delete cascade,
  rating              int not null check (rating between 1 and 5),
  body                text check (char_length(body) <= 1000),
  source              text not null default 'member' check (source in ('member', 'auto')),
  created_at          timestamptz not null,
  updated_at          timestamptz not null,
  revealed_at         timestamptz,
  reply_body          text check (char_length(reply_body) <= 1000),
  replied_at          timestamptz,
  reply_updated_at    timestamptz,
  followup_body       text check (char_length(followup_body) <= 1000),
  followup_at         timestamptz,
  followup_updated_at timestamptz,
  unique (sale_id, reviewer_id)
);
create index on public.listing_reviews (listing_id);
create index on public.listing_reviews (reviewee_id);
create index on public.listing_reviews (reviewee_id, created_at desc, id desc) where revealed_at is not null;
create index on public.listing_reviews (reviewer_id, created_at desc);
create index on public.listing_reviews (sale_id) where revealed_at is null;

alter table public.listing_reviews enable row level security;
grant select on public.listing_reviews to anon, authenticated;
create policy "everybody reads revealed reviews, authors their own" on public.listing_reviews
  for select to anon, authenticated
  using (revealed_at is not null or reviewer_id = (select auth.uid()));

create table public.listing_review_photos (
  id           uuid primary key default gen_random_uuid(),
  review_id    uuid not null references public.listing_reviews on delete cascade,
  storage_path text not null unique,
  width        int check (width > 0),
  height       int check (height > 0),
  sort_order   int not null
);
create index on public.listing_review_photos (review_id);

alter table public.listing_review_photos enable row level security;
grant select on public.listing_review_photos to anon, authenticated;
create policy "photos are read with their review" on public.listing_review_photos
  for select to anon, authenticated
  using (exists (select from public.listing_reviews r where r.id = review_id));

create table public.listing_review_tags (
  review_id uuid not null references public.listing_reviews on delete cascade,
  tag_id    int not null references public.review_tags on delete cascade,
  primary key (review_id, tag_id)
);
create index on public.listing_review_tags (tag_id);

alter table public.listing_review_tags enable row level security;
grant select on public.listing_review_tags to anon, authenticated;
create policy "tags are read with their review" on public.listing_review_tags
  for select to anon, authenticated
  using (exists (select from public.listing_reviews r where r.id = review_id));
