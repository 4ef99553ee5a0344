import type { PGlite } from '@electric-sql/pglite';

import { actAs } from './actor';
import { openCatalogue } from './catalogue';
import { Chance } from './chance';
import { readChats } from './chats';
import type { Listing, Person } from './people';
import { readPeople } from './people';
import type { Studio } from './studio';
import type { Timeline } from './timeline';
import { DAY } from './timeline';
import { DEMO_USERS } from './users';

/** Who and what there is, for the files in life/ to plan what happens to them. */
export async function openWorld(db: PGlite, timeline: Timeline, studio: Studio) {
  const people = readPeople();
  const listings = people.flatMap((each) => each.listings);
  const person = (nickname: string) => only(people, nickname, (each) => each.nickname === nickname);
  const listing = (start: string) => only(listings, start, (each) => each.title.startsWith(start));
  const chats = readChats().map((chat) => ({
    ...chat,
    listing: listing(chat.titleStart),
    buyer: person(chat.buyer),
  }));

  /** How long ago somebody first asked about a listing; 0 if nobody did. */
  const firstAsked = (about: Listing) =>
    Math.max(0, ...chats.map((chat) => (chat.listing === about ? chat.lines[0]!.hoursAgo : 0)));

  const ages = new Map(
    listings.map((each) => {
      const chance = new Chance(`${each.title} age`);
      const asked = firstAsked(each);
      const age = asked ? asked + chance.between(3, 3 * DAY) : 8 + 45 * DAY * chance.next() ** 1.8;
      return [each, each.hoursAgo ?? age];
    }),
  );

  // Rows get their ids while the timeline plays.
  const ids = new Map<Person | Listing, string>();
  const idOf = (thing: Person | Listing) => {
    const id = ids.get(thing);
    if (!id) throw new Error('This comes before its person has joined or its listing exists');
    return id;
  };

  return {
    db,
    at: timeline.at,
    studio,
    catalogue: await openCatalogue(db),
    people,
    demoUsers: DEMO_USERS.map(({ email }) => person(email.split('@')[0]!)),
    listings,
    chats,
    person,
    listing,
    firstAsked,
    ageOf: (each: Listing) => ages.get(each)!,
    ids,
    idOf,
    as: (who: Person) => actAs(db, idOf(who)),
  };
}

export type World = Awaited<ReturnType<typeof openWorld>>;

function only<T>(list: T[], name: string, fits: (each: T) => boolean): T {
  const found = list.filter(fits);
  if (found.length !== 1) throw new Error(`"${name}" names ${found.length} instead of one`);
  return found[0]!;
}
