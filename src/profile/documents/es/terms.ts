import { settings } from '@/settings';

import { section, type LegalDocument } from '../legal-document';

const { operatorAddress, operatorName, supportEmail, webOrigin } = settings;

export const terms: LegalDocument = {
  screenTitle: 'Términos y Condiciones',
  title: 'Términos y Condiciones',
  updated: '26 de diciembre de 2026',
  sections: [
    section(
      '1. Quiénes somos',
      `Brivola es un servicio de ${operatorName}, con domicilio en ${operatorAddress}. Estos términos rigen el uso de la app y de ${webOrigin}. Al crear una cuenta o usar Brivola los aceptas; si no estás de acuerdo con ellos, no uses el servicio.`,
    ),
    section(
      '2. Qué es Brivola',
      'Brivola es un lugar donde particulares en México anuncian artículos de segunda mano y algunos servicios, conversan y se ponen de acuerdo. Usarla es gratis. No somos dueños de lo que se anuncia ni parte de ninguna compraventa: no cobramos, no guardamos tu dinero, no hacemos envíos y no revisamos los artículos.',
    ),
    section('3. Tu cuenta', [
      'Puedes explorar sin cuenta. Para publicar, chatear u ofertar necesitas una, y tener al menos 18 años.',
      'Usa un correo o un teléfono que sea tuyo y no te hagas pasar por otra persona. Tu nombre de usuario es público y puedes cambiarlo una vez cada 30 días.',
      'Cuida tu contraseña y tus códigos de acceso: respondes por lo que se haga desde tu cuenta. Nunca te los pediremos por chat, correo o teléfono.',
      'La etiqueta «Teléfono verificado» solo indica que alguien recibió un código en ese número. No es una verificación de identidad.',
    ]),
    section(
      '4. Tu contenido',
      'Tus fotos, anuncios, mensajes y reseñas siguen siendo tuyos. Nos das un permiso gratuito y no exclusivo para guardarlos, ajustar su tamaño y mostrarlos con el único fin de prestar el servicio, incluidos los enlaces e imágenes con que otras personas comparten un anuncio. Publica solo lo que tengas derecho a usar y describe tus artículos con verdad: respondes por el anuncio aunque su texto haya salido de una sugerencia de inteligencia artificial.',
    ),
    section(
      '5. Lo que no se permite',
      'En Brivola no puedes publicar, ofrecer ni hacer lo siguiente:',
      [
        'Artículos robados, falsificados o que infrinjan derechos de autor o de marca.',
        'Armas, municiones, explosivos, drogas, medicamentos controlados, fauna silvestre o cualquier otra cosa cuya venta prohíba o restrinja la ley.',
        'Contenido o servicios sexuales, y cualquier contenido que ponga en riesgo a niñas, niños o adolescentes.',
        'Fraudes: anuncios falsos, anticipos por artículos que no existen, reseñas fingidas o intentos de obtener contraseñas, códigos o datos bancarios.',
        'Acoso, amenazas, discriminación o difusión de datos personales de alguien más.',
        'Spam, extracción automatizada de datos o intentos de burlar los límites, los bloqueos o la seguridad del servicio.',
      ],
    ),
    section(
      '6. Denuncias y moderación',
      'Puedes denunciar un anuncio, a una persona o una compraventa, y bloquear a quien quieras. No revisamos los anuncios antes de que se publiquen: las denuncias las atienden personas de nuestro equipo, que pueden retirar un anuncio o suspender una cuenta por un tiempo o de forma indefinida. Si te ocurre, te avisamos en la app y puedes apelar: una suspensión, desde «Estado de la cuenta»; un anuncio retirado, desde el propio anuncio.',
    ),
    section(
      '7. Ofertas y compraventas',
      'El trato es solo entre quien compra y quien vende: ustedes acuerdan el precio, el pago y la entrega, y cada quien cumple sus obligaciones legales y fiscales. Una oferta sin respuesta vence a las 48 horas. Al aceptarse una oferta el artículo queda apartado, y la venta se registra cuando quien vende marca la entrega y quien compra confirma que lo recibió. Ese registro no es un comprobante de pago ni una garantía.',
    ),
    section(
      '8. Reseñas',
      'Tras una venta, ambas partes tienen 30 días para calificarse. Una reseña permanece oculta hasta que califica también la otra parte; si no lo hace en los 7 días siguientes, se registra en su nombre una calificación automática de cinco estrellas y ambas se publican. Las reseñas son públicas y deben contar tu experiencia real.',
    ),
    section(
      '9. Responsabilidad',
      'Trabajamos para que Brivola funcione bien, pero la ofrecemos tal como está y puede tener fallas o interrupciones. Hasta donde la ley lo permite, no respondemos por la calidad, la seguridad o la legalidad de lo anunciado, por la conducta de otras personas ni por los pagos, envíos y encuentros que acuerden. Nada de lo anterior limita los derechos a los que por ley no puedes renunciar.',
    ),
    section(
      '10. Cierre de la cuenta',
      `Puedes eliminar tu cuenta cuando quieras en Configuración, «Privacidad y datos»; en ${webOrigin}/legal/delete-account explicamos qué se borra. Nosotros podemos suspenderla o cerrarla si incumples estos términos o si una autoridad competente lo ordena.`,
    ),
    section(
      '11. Cambios a estos términos',
      'Podemos modificar el servicio y estos términos. La versión vigente es siempre la de esta página, con su fecha de actualización, y no se aplica a lo ocurrido antes de esa fecha. Si sigues usando Brivola después de un cambio, lo aceptas.',
    ),
    section(
      '12. Ley aplicable y contacto',
      `Estos términos se rigen por las leyes de los Estados Unidos Mexicanos, y cualquier controversia se resolverá ante sus tribunales competentes, sin perjuicio de tu derecho a acudir a la Procuraduría Federal del Consumidor (Profeco). Para cualquier duda escríbenos a ${supportEmail}.`,
    ),
  ],
};
