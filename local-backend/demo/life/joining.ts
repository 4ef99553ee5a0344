import { hashPassword } from '../../auth/passwords';
import { createUser } from '../../auth/users';
import { avatarOf, coverOf } from '../albums';
import { Chance } from '../chance';
import type { Person } from '../people';
import { DAY } from '../timeline';
import { DEMO_USERS } from '../users';
import type { World } from '../world';

/** Everybody can log in as nickname@brivola.test with the password of the demo users. */
export function planJoining(world: World) {
  const passwordHash = hashPassword(DEMO_USERS[0].password);
  for (const [index, person] of world.people.entries()) {
    const chance = new Chance(`${person.username} joins`);
    const fillProfile = planProfile(world, person, chance);
    const isNewcomer = person.interests.length === 0;
    const hoursAgo = isNewcomer ? 30 * DAY : chance.between(150, 900) * DAY;

    world.at(hoursAgo, `${person.username} joins`, async () => {
      const contact = { email: `${person.nickname}@brivola.test` };
      const account = { contact, passwordHash: await passwordHash, isConfirmed: true };
      const { id } = await world.db.transaction((tx) => createUser(tx, account));
      world.ids.set(person, id);
      await fillProfile();
      if (isNewcomer || index % 3 === 1) return;
      await world.db.query(
        'update auth.users set phone = $1, phone_confirmed_at = now() where id = $2',
        [String(525500000100 + index), id],
      );
    });
  }
}

function planProfile(world: World, person: Person, chance: Chance) {
  const { catalogue, studio } = world;
  const uploadAvatar = person.avatar ? studio.order(avatarOf(person, person.avatar)) : undefined;
  const uploadCover = chance.happens(0.25) ? studio.order(coverOf(person)) : undefined;

  return async () => {
    const me = world.as(person);
    await me.rows(
      `update public.profiles
       set username = $2, display_name = $3, bio = $4, city_id = $5, avatar_url = $6,
         background_image_path = $7, background_theme = $8
       where id = $1`,
      [
        me.id,
        person.username,
        person.name,
        person.bio || null,
        catalogue.city(person.city).id,
        uploadAvatar?.(`avatar/${me.id}`).storage_path,
        uploadCover?.(`cover/${me.id}`).storage_path,
        chance.pick(['default', 'default', 'garden', 'cobalt', 'night']),
      ],
    );
    await me.call('replace_profile_interests', {
      p_topic_ids: person.interests.map((slug) => catalogue.topic(slug).id),
    });
  };
}
