import type { Row } from '../actor';
import type { Listing, Person } from '../people';
import { DAY } from '../timeline';
import type { World } from '../world';

/** The moderator's desk: cases that are closed, and reports and appeals that wait for her. */
export function planModerating(world: World) {
  const { person, listing } = world;
  const { appoint, report, close, remove, suspend, appeal, decide } = openDesk(world);
  appoint(140 * DAY);

  const cameras = listing('Cámara de vigilancia');
  report(16 * DAY, 'tere', cameras, 'prohibited', 'Creo que es una cámara espía.');
  remove(15.5 * DAY, cameras);
  appeal(15 * DAY, cameras, 'Es una cámara normal para ver la puerta de la casa, no va oculta.');
  decide(14 * DAY, true, 'Tienes razón, la revisé de nuevo y ya está publicada. Una disculpa.');

  const parrot = listing('Loro cabeza amarilla');
  report(12 * DAY, 'vale', parrot, 'prohibited', 'Es una especie protegida, no se puede vender.');
  remove(11.8 * DAY, parrot);
  appeal(11 * DAY, parrot, 'Me lo dieron en el rancho de un tío, no es robado ni nada.');
  decide(10 * DAY, false, 'La venta de loros mexicanos está prohibida, vengan de donde vengan.');

  const tickets = listing('Dos boletos para el Foro');
  report(8 * DAY, 'diego', tickets, 'scam', 'Los da más baratos que en taquilla, se me hace raro.');
  close(7.5 * DAY, tickets, 'reviewed');

  const copies = listing('Consola con 9,000 juegos');
  report(5 * DAY, 'kenji', copies, 'prohibited', 'Los juegos son copias.');
  remove(4.5 * DAY, copies);
  appeal(31, copies, 'Así la compré en la plaza de la tecnología y hay otras iguales publicadas.');

  const knives = listing('Cuchillo de chef');
  report(3 * DAY, 'paola', knives, 'prohibited', '');
  remove(2.5 * DAY, knives);
  appeal(20, knives, 'Es un cuchillo de cocina de mi fonda, no un arma. ¿Lo pueden volver a ver?');

  const scammer = person('ofertas');
  const phones = listing('IPHONE 15 PRO MAX');
  report(4 * DAY, 'mateo', phones, 'scam', 'Pide depósito por adelantado y no entrega en persona.');
  report(3.5 * DAY, 'sofia', scammer, 'spam', 'Le manda el mismo mensaje a todo mundo.');
  remove(2.2 * DAY, phones);
  suspend(2.1 * DAY, scammer, 'scam', 30);
  appeal(9, scammer, 'Mi primo usó mi cuenta sin permiso. Ya cambié la contraseña, no se repite.');

  report(26, 'renata', person('beto'), 'offensive', 'Insulta a quien no le acepta sus ofertas.');
  report(19, 'paola', person('beto'), 'offensive', 'Me contestó con groserías por preguntar.');
  report(11, 'tere', tickets, 'scam', 'No quiso enseñarme el comprobante de compra.');
  report(7, 'ximena', listing('Bolsa Louis'), 'scam', 'La anuncia como original y es imitación.');
  report(5, 'vale', listing('Bolsa Louis'), 'other', 'Las costuras no son las de la marca.');
  report(3, 'lalo', listing('Antibiótico'), 'prohibited', 'Eso se vende solo con receta.');
  report(0.7, 'emiliano', listing('Gana dinero desde'), 'spam', '');
}

function openDesk(world: World) {
  const moderator = world.person('lupita');
  const isListing = (target: Person | Listing) => 'title' in target;
  const moderate = (hoursAgo: number, procedure: string, values: () => Row | Promise<Row>) =>
    world.at(hoursAgo, procedure, async () => world.as(moderator).call(procedure, await values()));

  const close = (hoursAgo: number, target: Person | Listing, p_status: string) =>
    moderate(hoursAgo, 'resolve_report', async () => ({
      p_report_id: await world
        .as(moderator)
        .findId(`select id from public.moderation_queue('open') where target_id = $1`, [
          world.idOf(target),
        ]),
      p_status,
    }));

  return {
    close,
    appoint: (hoursAgo: number) =>
      world.at(hoursAgo, 'Appointing the moderator', () =>
        world.db.query('insert into private.moderators values ($1)', [world.idOf(moderator)]),
      ),

    report(hoursAgo: number, who: string, target: Person | Listing, reason: string, text: string) {
      const reporter = world.person(who);
      world.at(hoursAgo, `${who} reports`, () =>
        world.as(reporter).insert('reports', {
          reporter_id: world.idOf(reporter),
          target_type: isListing(target) ? 'listing' : 'user',
          target_id: world.idOf(target),
          reason,
          details: text || null,
        }),
      );
    },

    remove(hoursAgo: number, listing: Listing) {
      moderate(hoursAgo, 'moderate_remove_listing', () => ({ p_listing_id: world.idOf(listing) }));
      close(hoursAgo, listing, 'actioned');
    },

    suspend(hoursAgo: number, person: Person, p_reason: string, p_days: number) {
      moderate(hoursAgo, 'moderate_set_user_suspension', () => ({
        p_user_id: world.idOf(person),
        p_suspended: true,
        p_reason,
        p_days,
      }));
      close(hoursAgo, person, 'actioned');
    },

    appeal: (hoursAgo: number, subject: Person | Listing, p_body: string) =>
      world.at(hoursAgo, p_body, () =>
        world.as(isListing(subject) ? subject.seller : subject).call('submit_appeal', {
          p_subject_type: isListing(subject) ? 'listing' : 'suspension',
          p_subject_id: isListing(subject) ? world.idOf(subject) : null,
          p_body,
        }),
      ),

    /** Decides the appeal that has waited longest. */
    decide: (hoursAgo: number, p_granted: boolean, p_note: string) =>
      moderate(hoursAgo, 'resolve_appeal', async () => ({
        p_appeal_id: await world
          .as(moderator)
          .findId(`select id from public.moderation_appeals('open')`),
        p_granted,
        p_note,
      })),
  };
}
