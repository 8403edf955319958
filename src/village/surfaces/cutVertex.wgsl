// The kit marks faces across the grain with 1000 added to u, and caps with 2000. Taken off here, while u is
// still exact to a fraction of a millimetre.
o.vCut = select(select(0u, 1u, v.uv.x >= 500.0), 2u, v.uv.x >= 1500.0);
v.uv.x -= 1000.0 * f32(o.vCut);
