import { Illustration } from './Illustration';

const DRAWING = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 461.195 500" fill="none" stroke-linecap="round" stroke-linejoin="round">
  <defs>
    <clipPath id="marketplace-frame">
      <path d="M103.1 257.7A150 200 7 0 0 400.9 294.3V0H103.1Z"/>
    </clipPath>
  </defs>
  <circle cx="232" cy="268" r="222" fill="#FDF1D8"/>
  <circle cx="66" cy="92" r="46" fill="#FBE3DC"/>
  <circle cx="428" cy="462" r="26" fill="#FDF1D8"/>
  <ellipse cx="252" cy="276" rx="150" ry="200" fill="#FF3C14" fill-opacity="0.2" transform="rotate(7 252 276)"/>
  <path d="M420 44L444 76L420 108L396 76Z" fill="#F5C86A"/>
  <path d="M52 372L74 402L52 432L30 402Z" fill="#FF3C14" fill-opacity="0.3"/>
  <g clip-path="url(#marketplace-frame)">
    <path d="M272 100C292 52 366 60 376 128C384 180 356 206 366 246C370 262 378 272 386 278C340 290 312 254 316 206C318 172 320 140 290 126Z" fill="#33241A"/>
    <path d="M314 90C346 92 358 122 352 160C347 192 338 214 348 250" stroke="#4A312C" stroke-width="5"/>
    <path d="M84 520C88 430 104 378 160 358L206 342H282L330 358C388 378 404 430 408 520Z" fill="#FF3C14"/>
    <path d="M282 342L330 358C388 378 404 430 408 520H322C332 440 318 388 282 342Z" fill="#E02F0B"/>
    <path d="M160 412Q168 446 164 480M334 410Q326 444 330 480" stroke="#AB2007" stroke-width="4"/>
    <path d="M214 250H276V326H214Z" fill="#57331F"/>
    <path d="M214 262H276V270C262 296 234 302 214 296Z" fill="#33241A" fill-opacity="0.5"/>
    <path d="M203 348Q244 382 286 346L288 356Q244 394 203 358Z" fill="#AB2007" fill-opacity="0.4"/>
    <path d="M208 304Q244 318 282 300Q288 300 288 308L290 346Q246 372 200 350L202 310Q202 303 208 304Z" fill="#E02F0B"/>
    <path d="M217 319L216 348M235 322V353M254 321L255 352M272 317L274 346" stroke="#AB2007" stroke-width="3"/>
    <g transform="rotate(-6 240 290)">
      <path d="M290 96L312 118" stroke="#F5C86A" stroke-width="19"/>
      <path d="M174 196C162 130 196 94 244 94C294 94 322 132 310 200Z" fill="#33241A"/>
      <path d="M178 192C178 146 202 122 238 122C276 122 300 150 300 194C300 246 268 286 234 286C202 286 178 246 178 192Z" fill="#57331F"/>
      <path d="M174 190C170 136 200 108 244 108C290 108 312 146 304 204L294 206C292 186 284 176 276 168C250 168 222 158 206 142C192 152 182 168 179 192Z" fill="#33241A"/>
      <path d="M214 122C234 140 262 148 290 148M240 108C256 120 274 126 292 128" stroke="#4A312C" stroke-width="4"/>
      <ellipse cx="302" cy="208" rx="11" ry="16" fill="#57331F"/>
      <circle cx="304" cy="239" r="15" stroke="#F5C86A" stroke-width="5"/>
      <path d="M191 181Q202 173 214 178M243 178Q256 172 269 181" stroke="#33241A" stroke-width="5"/>
      <path d="M191 201Q202 187 215 202Q202 208 191 201ZM243 202Q256 187 269 201Q257 208 243 202Z" fill="#FFFFFF"/>
      <circle cx="204" cy="199.5" r="6" fill="#33241A"/>
      <circle cx="255" cy="199.5" r="6" fill="#33241A"/>
      <path d="M186 198L191 200Q202 186 215 201M243 201Q256 186 269 200L275 197" stroke="#33241A" stroke-width="4"/>
      <path d="M206 197.5h0.1M257 197.5h0.1" stroke="#FFFFFF" stroke-width="3"/>
      <path d="M219 226Q227 234 237 227" stroke="#33241A" stroke-width="4"/>
      <path d="M211 245Q230 250 251 243Q245 262 230 262Q217 262 211 245Z" fill="#33241A"/>
      <path d="M214 247Q230 252 248 245.5Q242 256 230 256Q219 256 214 247Z" fill="#FFFFFF"/>
      <g fill="#FF3C14" fill-opacity="0.14">
        <ellipse cx="196" cy="226" rx="11" ry="8"/>
        <ellipse cx="268" cy="225" rx="14" ry="9"/>
      </g>
    </g>
  </g>
</svg>`;

/** A smiling person with a ponytail in an oval frame. */
export function MarketplaceIllustration({ size }: { size?: number }) {
  return <Illustration drawing={DRAWING} aspect={0.92239} size={size} />;
}
