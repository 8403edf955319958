fn batchRecordIndex(kind: u32, instance: u32) -> u32 {
  return batchList[batchBase[kind] + instance];
}

fn batchRecord(index: u32, k: u32) -> vec4f {
  return batchInstances[index * 4u + k];
}
