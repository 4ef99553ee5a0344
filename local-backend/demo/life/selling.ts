import { albumOf } from '../albums';
import { placeNear } from '../catalogue';
import { Chance } from '../chance';
import type { Listing } from '../people';
import { DAY } from '../timeline';
import type { World } from '../world';

const NOT_SHIPPED =
  /^(muebles|vehiculos|servicios|alimentos|ciclismo|negocios|otros|electrodomesticos\/(?!pequenos))/;

/** Listings are published, some get cheaper after a while, some are bumped. */
export function planSelling(world: World) {
  for (const listing of world.listings) {
    const { seller, title, priceMxn, originalPriceMxn } = listing;
    const age = world.ageOf(listing);
    const save = planSaving(world, listing);

    world.at(age, title, async () => {
      const me = world.as(seller);
      const id = await me.findId(
        `insert into public.listings (seller_id, status) values ($1, 'draft') returning id`,
        [me.id],
      );
      world.ids.set(listing, id);
      await save(originalPriceMxn ?? priceMxn, null);
    });

    const asked = world.firstAsked(listing);
    if (originalPriceMxn) {
      world.at(asked + (age - asked) / 3, title, () => save(priceMxn, originalPriceMxn));
    }
    const chance = new Chance(`${title} bump`);
    if (!listing.hoursAgo && !asked && age > 20 * DAY && chance.happens(0.15)) {
      world.at(chance.between(2, 6 * DAY), `Bumping ${title}`, () =>
        world.as(seller).call('bump_listing', { p_listing_id: world.idOf(listing) }),
      );
    }
  }
}

function planSaving(world: World, listing: Listing) {
  const { catalogue } = world;
  const { seller } = listing;
  const chance = new Chance(`${listing.title} delivery`);
  const kind = catalogue.kind(listing.kind);
  const city = catalogue.city(seller.city);
  const input = {
    ...kind,
    title: listing.title,
    description: listing.description,
    brand_id: listing.brand && catalogue.brand(`${kind.subcategory_id} ${listing.brand}`).id,
    condition: listing.condition,
    offers_in_person: true,
    offers_shipping: !NOT_SHIPPED.test(listing.kind) && chance.happens(0.45),
    city_id: city.id,
  };
  const places = chance
    .some(seller.places, chance.whole(1, seller.places.length))
    .map((each, sort_order) => {
      const { id, name, address, lat, lng } = placeNear(city, each);
      return { provider: 'google', place_id: id, name, address, lat, lng, sort_order };
    });
  const uploads = albumOf(listing).map(world.studio.order);
  let photos: object[] | undefined;

  return (price_mxn: number, original_price_mxn: number | null) => {
    const me = world.as(seller);
    const id = world.idOf(listing);
    photos ??= uploads.map((upload, sort_order) => ({
      ...upload(`listing/${me.id}/${id}`),
      sort_order,
    }));
    return me.call('save_listing', {
      p_listing_id: id,
      p_input: { ...input, price_mxn, original_price_mxn },
      p_places: places,
      p_photos: photos,
      p_activate: !listing.isDraft,
    });
  };
}
