add_fuzz(armature engine_armature)
