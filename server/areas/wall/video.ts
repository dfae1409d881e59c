/** A player as posts embed it: it plays a few seconds of a cup that steams. */
export const videoPage = `<!doctype html>
<html lang="es">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Video</title>
<style>
html,body{height:100%;margin:0;background:#14211d;color:#fff;font:600 15px system-ui}
body{display:grid;place-items:center;position:relative}
svg{width:40%;max-height:70%}
path{fill:none;stroke:#f3e9d7;stroke-width:3;stroke-linecap:round}
.steam{animation:rise 2.4s ease-in-out infinite;animation-play-state:paused}
.steam+.steam{animation-delay:.6s}
.playing .steam{animation-play-state:running}
button{position:absolute;inset:0;border:0;background:none;color:inherit;font:inherit;cursor:pointer;display:flex;align-items:end;padding:12px}
@keyframes rise{0%{transform:translateY(8px);opacity:0}50%{opacity:1}100%{transform:translateY(-8px);opacity:0}}
</style>
<svg viewBox="0 0 80 70"><path class="steam" d="M32 24q-5-6 0-11t0-9"/><path class="steam" d="M44 24q-5-6 0-11t0-9"/><path d="M18 32h42v12a18 18 0 0 1-18 18h-6a18 18 0 0 1-18-18zM60 36h6a7 7 0 0 1 0 15h-7"/></svg>
<button onclick="this.textContent=document.body.classList.toggle('playing')?'❚❚':'▶'">▶</button>
</html>`;
