fn filmCurve(x: vec3f) -> vec3f {
	return saturate(x * (2.51 * x + 0.03) / (x * (2.43 * x + 0.59) + 0.14));
}

fn fragment(in: FSIn) -> vec4f {
	let light = textureSampleLevel(sceneColor, smpLinearClamp, in.uv, 0.0).rgb * frame.exposure;
	return vec4f(linearToSrgb(filmCurve(light)), 1.0);
}
